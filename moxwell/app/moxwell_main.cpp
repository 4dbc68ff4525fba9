/*
 * Generates the program's entry point, which creates and runs MoxwellApp.
 */
#include "moxwell/app/moxwell_app.h"

wxIMPLEMENT_APP(MoxwellApp);
