/*
 * Has the toolkit generate the entry point that creates and runs the application object.
 */
#include "app/quennet_app.h"

wxIMPLEMENT_APP(QuennetApp);
