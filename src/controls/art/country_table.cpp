/*
 * Looks up country names and flag pictures by code, from two constant tables that are independent
 * of each other. Names go through a map that is translated once, on the first look-up. Flags are
 * found by binary search, and the position in the table doubles as the offset of the picture in an
 * image list: AddFlagImages appends the pictures in table order and returns where they start, and
 * a caller adds GetFlagIndex to that start. So a change to the flag table moves both sides
 * together, as long as the list is filled from the same table.
 */
#include "controls/art/country_table.h"

#include "common/resource_pictures.h"

#include <wx/imaglist.h>
#include <wx/intl.h>
#include <wx/log.h>
#include <wx/translation.h>

#include <algorithm>
#include <iterator>
#include <map>

namespace
{

// One row of the name table. Both pointers refer to string literals, which live as long as the
// program, so rows can be copied freely and nothing has to be released.
struct Country
{
    // The look-up key, in capitals. Look-ups compare case-sensitively, so "de" doesn't find "DE".
    const char* code;
    // The untranslated English text, which is also the key into the translation catalogue.
    // Changing its spelling here loses the translation until the catalogues follow.
    const char* name;
};

// wxTRANSLATE only marks the text for extraction into the catalogues and leaves the literal as it
// is; the translation happens in TranslateNames, because the table is initialised before a
// language can be chosen. The order of the rows doesn't matter for look-ups, since they are copied
// into a sorted map. A row here needs no flag and a flag needs no row: "AQ", "SU" and "YU" have a
// name but no picture, while "AX", "PS" and "FAM" have a picture but no name. To add a country
// with both, both tables have to be extended.
const Country countries[] = {
    {"AD", wxTRANSLATE(" Andorra")},
    {"AE", wxTRANSLATE("United Arab Emirates")},
    {"AF", wxTRANSLATE("Afghanistan")},
    {"AG", wxTRANSLATE("Antigua and Barbuda")},
    {"AI", wxTRANSLATE("Anguilla")},
    {"AL", wxTRANSLATE("Albania")},
    {"AM", wxTRANSLATE("Armenia")},
    {"AN", wxTRANSLATE("Netherlands Antilles")},
    {"AO", wxTRANSLATE("Angola")},
    {"AQ", wxTRANSLATE("Antarctica")},
    {"AR", wxTRANSLATE("Argentina")},
    {"AS", wxTRANSLATE("American Samoa")},
    {"AT", wxTRANSLATE("Austria")},
    {"AU", wxTRANSLATE("Australia")},
    {"AW", wxTRANSLATE("Aruba")},
    {"AZ", wxTRANSLATE("Azerbaijan")},
    {"BA", wxTRANSLATE("Bosnia and Herzegovina")},
    {"BB", wxTRANSLATE("Barbados")},
    {"BD", wxTRANSLATE("Bangladesh")},
    {"BE", wxTRANSLATE("Belgium")},
    {"BF", wxTRANSLATE("Burkina Faso")},
    {"BG", wxTRANSLATE("Bulgaria")},
    {"BH", wxTRANSLATE("Bahrain")},
    {"BI", wxTRANSLATE("Burundi")},
    {"BJ", wxTRANSLATE("Benin")},
    {"BM", wxTRANSLATE("Bermuda")},
    {"BN", wxTRANSLATE("Brunei Darussalam")},
    {"BO", wxTRANSLATE("Bolivia")},
    {"BR", wxTRANSLATE("Brazil")},
    {"BS", wxTRANSLATE("Bahamas")},
    {"BT", wxTRANSLATE("Bhutan")},
    {"BV", wxTRANSLATE("Bouvet Island")},
    {"BW", wxTRANSLATE("Botswana")},
    {"BY", wxTRANSLATE("Belarus")},
    {"BZ", wxTRANSLATE("Belize")},
    {"CA", wxTRANSLATE("Canada")},
    {"CC", wxTRANSLATE("Cocos (Keeling Islands)")},
    {"CF", wxTRANSLATE("Central African Republic")},
    {"CG", wxTRANSLATE("Congo")},
    {"CH", wxTRANSLATE("Switzerland")},
    {"CI", wxTRANSLATE("Cote D'Ivoire (Ivory Coast)")},
    {"CK", wxTRANSLATE("Cook Islands")},
    {"CL", wxTRANSLATE("Chile")},
    {"CM", wxTRANSLATE("Cameroon")},
    {"CN", wxTRANSLATE("China")},
    {"CO", wxTRANSLATE("Colombia")},
    {"CR", wxTRANSLATE("Costa Rica")},
    {"CU", wxTRANSLATE("Cuba")},
    {"CV", wxTRANSLATE("Cape Verde")},
    {"CX", wxTRANSLATE("Christmas Island")},
    {"CY", wxTRANSLATE("Cyprus")},
    {"CZ", wxTRANSLATE("Czech Republic")},
    {"DE", wxTRANSLATE("Germany")},
    {"DJ", wxTRANSLATE("Djibouti")},
    {"DK", wxTRANSLATE("Denmark")},
    {"DM", wxTRANSLATE("Dominica")},
    {"DO", wxTRANSLATE("Dominican Republic")},
    {"DZ", wxTRANSLATE("Algeria")},
    {"EC", wxTRANSLATE("Ecuador")},
    {"EE", wxTRANSLATE("Estonia")},
    {"EG", wxTRANSLATE("Egypt")},
    {"EH", wxTRANSLATE("Western Sahara")},
    {"ER", wxTRANSLATE("Eritrea")},
    {"ES", wxTRANSLATE("Spain")},
    {"ET", wxTRANSLATE("Ethiopia")},
    {"FI", wxTRANSLATE("Finland")},
    {"FJ", wxTRANSLATE("Fiji")},
    {"FK", wxTRANSLATE("Falkland Islands (Malvinas)")},
    {"FM", wxTRANSLATE("Micronesia")},
    {"FO", wxTRANSLATE("Faroe Islands")},
    {"FR", wxTRANSLATE("France")},
    {"FX", wxTRANSLATE("France, Metropolitan")},
    {"GA", wxTRANSLATE("Gabon")},
    {"GB", wxTRANSLATE("United Kingdom (Great Britain)")},
    {"GD", wxTRANSLATE("Grenada")},
    {"GE", wxTRANSLATE("Georgia")},
    {"GF", wxTRANSLATE("French Guiana")},
    {"GH", wxTRANSLATE("Ghana")},
    {"GI", wxTRANSLATE("Gibraltar")},
    {"GL", wxTRANSLATE("Greenland")},
    {"GM", wxTRANSLATE("Gambia")},
    {"GN", wxTRANSLATE("Guinea")},
    {"GP", wxTRANSLATE("Guadeloupe")},
    {"GQ", wxTRANSLATE("Equatorial Guinea")},
    {"GR", wxTRANSLATE("Greece")},
    {"GS", wxTRANSLATE("S. Georgia and S. Sandwich Isls.")},
    {"GT", wxTRANSLATE("Guatemala")},
    {"GU", wxTRANSLATE("Guam")},
    {"GW", wxTRANSLATE("Guinea-Bissau")},
    {"GY", wxTRANSLATE("Guyana")},
    {"HK", wxTRANSLATE("Hong Kong")},
    {"HM", wxTRANSLATE("Heard and McDonald Islands")},
    {"HN", wxTRANSLATE("Honduras")},
    {"HR", wxTRANSLATE("Croatia (Hrvatska)")},
    {"HT", wxTRANSLATE("Haiti")},
    {"HU", wxTRANSLATE("Hungary")},
    {"ID", wxTRANSLATE("Indonesia")},
    {"IE", wxTRANSLATE("Ireland")},
    {"IL", wxTRANSLATE("Israel")},
    {"IN", wxTRANSLATE("India")},
    {"IO", wxTRANSLATE("British Indian Ocean Territory")},
    {"IQ", wxTRANSLATE("Iraq")},
    {"IR", wxTRANSLATE("Iran")},
    {"IS", wxTRANSLATE("Iceland")},
    {"IT", wxTRANSLATE("Italy")},
    {"JM", wxTRANSLATE("Jamaica")},
    {"JO", wxTRANSLATE("Jordan")},
    {"JP", wxTRANSLATE("Japan")},
    {"KE", wxTRANSLATE("Kenya")},
    {"KG", wxTRANSLATE("Kyrgyzstan (Kyrgyz Republic)")},
    {"KH", wxTRANSLATE("Cambodia")},
    {"KI", wxTRANSLATE("Kiribati")},
    {"KM", wxTRANSLATE("Comoros")},
    {"KN", wxTRANSLATE("Saint Kitts and Nevis")},
    {"KP", wxTRANSLATE("Korea (North) (People's Republic)")},
    {"KR", wxTRANSLATE("Korea (South) (Republic)")},
    {"KW", wxTRANSLATE("Kuwait")},
    {"KY", wxTRANSLATE("Cayman Islands")},
    {"KZ", wxTRANSLATE("Kazakhstan")},
    {"LA", wxTRANSLATE("Laos")},
    {"LB", wxTRANSLATE("Lebanon")},
    {"LC", wxTRANSLATE("Saint Lucia")},
    {"LI", wxTRANSLATE("Liechtenstein")},
    {"LK", wxTRANSLATE("Sri Lanka")},
    {"LR", wxTRANSLATE("Liberia")},
    {"LS", wxTRANSLATE("Lesotho")},
    {"LT", wxTRANSLATE("Lithuania")},
    {"LU", wxTRANSLATE("Luxembourg")},
    {"LV", wxTRANSLATE("Latvia")},
    {"LY", wxTRANSLATE("Libya")},
    {"MA", wxTRANSLATE("Morocco")},
    {"MC", wxTRANSLATE("Monaco")},
    {"MD", wxTRANSLATE("Moldova")},
    {"ME", wxTRANSLATE("Montenegro")},
    {"MG", wxTRANSLATE("Madagascar")},
    {"MH", wxTRANSLATE("Marshall Islands")},
    {"MK", wxTRANSLATE("Macedonia")},
    {"ML", wxTRANSLATE("Mali")},
    {"MM", wxTRANSLATE("Myanmar")},
    {"MN", wxTRANSLATE("Mongolia")},
    {"MO", wxTRANSLATE("Macau")},
    {"MP", wxTRANSLATE("Northern Mariana Islands")},
    {"MQ", wxTRANSLATE("Martinique")},
    {"MR", wxTRANSLATE("Mauritania")},
    {"MS", wxTRANSLATE("Montserrat")},
    {"MT", wxTRANSLATE("Malta")},
    {"MU", wxTRANSLATE("Mauritius")},
    {"MV", wxTRANSLATE("Maldives")},
    {"MW", wxTRANSLATE("Malawi")},
    {"MX", wxTRANSLATE("Mexico")},
    {"MY", wxTRANSLATE("Malaysia")},
    {"MZ", wxTRANSLATE("Mozambique")},
    {"NA", wxTRANSLATE("Namibia")},
    {"NC", wxTRANSLATE("New Caledonia")},
    {"NE", wxTRANSLATE("Niger")},
    {"NF", wxTRANSLATE("Norfolk Island")},
    {"NG", wxTRANSLATE("Nigeria")},
    {"NI", wxTRANSLATE("Nicaragua")},
    {"NL", wxTRANSLATE("Netherlands")},
    {"NO", wxTRANSLATE("Norway")},
    {"NP", wxTRANSLATE("Nepal")},
    {"NR", wxTRANSLATE("Nauru")},
    {"NT", wxTRANSLATE("Neutral Zone (Saudia Arabia/Iraq)")},
    {"NU", wxTRANSLATE("Niue")},
    {"NZ", wxTRANSLATE("New Zealand")},
    {"OM", wxTRANSLATE("Oman")},
    {"PA", wxTRANSLATE("Panama")},
    {"PE", wxTRANSLATE("Peru")},
    {"PF", wxTRANSLATE("French Polynesia")},
    {"PG", wxTRANSLATE("Papua New Guinea")},
    {"PH", wxTRANSLATE("Philippines")},
    {"PK", wxTRANSLATE("Pakistan")},
    {"PL", wxTRANSLATE("Poland")},
    {"PM", wxTRANSLATE("St. Pierre and Miquelon")},
    {"PN", wxTRANSLATE("Pitcairn")},
    {"PR", wxTRANSLATE("Puerto Rico")},
    {"PT", wxTRANSLATE("Portugal")},
    {"PW", wxTRANSLATE("Palau")},
    {"PY", wxTRANSLATE("Paraguay")},
    {"QA", wxTRANSLATE("Qatar")},
    {"RE", wxTRANSLATE("Reunion")},
    {"RO", wxTRANSLATE("Romania")},
    {"RS", wxTRANSLATE("Serbia")},
    {"RU", wxTRANSLATE("Russian Federation")},
    {"RW", wxTRANSLATE("Rwanda")},
    {"SA", wxTRANSLATE("Saudi Arabia")},
    {"SB", wxTRANSLATE("Solomon Islands")},
    {"SC", wxTRANSLATE("Seychelles")},
    {"SD", wxTRANSLATE("Sudan")},
    {"SE", wxTRANSLATE("Sweden")},
    {"SG", wxTRANSLATE("Singapore")},
    {"SH", wxTRANSLATE("St. Helena")},
    {"SI", wxTRANSLATE("Slovenia")},
    {"SJ", wxTRANSLATE("Svalbard and Jan Mayen Islands")},
    {"SK", wxTRANSLATE("Slovakia (Slovak Republic)")},
    {"SL", wxTRANSLATE("Sierra Leone")},
    {"SM", wxTRANSLATE("San Marino")},
    {"SN", wxTRANSLATE("Senegal")},
    {"SO", wxTRANSLATE("Somalia")},
    {"SR", wxTRANSLATE("Suriname")},
    {"ST", wxTRANSLATE("Sao Tome and Principe")},
    {"SU", wxTRANSLATE("Soviet Union (former)")},
    {"SV", wxTRANSLATE("El Salvador")},
    {"SY", wxTRANSLATE("Syria")},
    {"SZ", wxTRANSLATE("Swaziland")},
    {"TC", wxTRANSLATE("Turks and Caicos Islands")},
    {"TD", wxTRANSLATE("Chad")},
    {"TF", wxTRANSLATE("French Southern Territories")},
    {"TG", wxTRANSLATE("Togo")},
    {"TH", wxTRANSLATE("Thailand")},
    {"TJ", wxTRANSLATE("Tajikistan")},
    {"TK", wxTRANSLATE("Tokelau")},
    {"TM", wxTRANSLATE("Turkmenistan")},
    {"TN", wxTRANSLATE("Tunisia")},
    {"TO", wxTRANSLATE("Tonga")},
    {"TP", wxTRANSLATE("East Timor")},
    {"TR", wxTRANSLATE("Turkey")},
    {"TT", wxTRANSLATE("Trinidad and Tobago")},
    {"TV", wxTRANSLATE("Tuvalu")},
    {"TW", wxTRANSLATE("Taiwan")},
    {"TZ", wxTRANSLATE("Tanzania")},
    {"UA", wxTRANSLATE("Ukraine")},
    {"UG", wxTRANSLATE("Uganda")},
    {"UM", wxTRANSLATE("US Minor Outlying Islands")},
    {"US", wxTRANSLATE("United States")},
    {"UY", wxTRANSLATE("Uruguay")},
    {"UZ", wxTRANSLATE("Uzbekistan")},
    {"VA", wxTRANSLATE("Vatican City State (Holy See)")},
    {"VC", wxTRANSLATE("Saint Vincent and The Grenadines")},
    {"VE", wxTRANSLATE("Venezuela")},
    {"VG", wxTRANSLATE("Virgin Islands (British)")},
    {"VI", wxTRANSLATE("Virgin Islands (US)")},
    {"VN", wxTRANSLATE("Viet Nam")},
    {"VU", wxTRANSLATE("Vanuatu")},
    {"WF", wxTRANSLATE("Wallis and Futuna Islands")},
    {"WS", wxTRANSLATE("Samoa")},
    {"YE", wxTRANSLATE("Yemen")},
    {"YT", wxTRANSLATE("Mayotte")},
    {"YU", wxTRANSLATE("Yugoslavia")},
    {"ZA", wxTRANSLATE("South Africa")},
    {"ZM", wxTRANSLATE("Zambia")},
    {"ZR", wxTRANSLATE("Zaire")},
    {"ZW", wxTRANSLATE("Zimbabwe")},
};

// Sorted. Each has its picture below resources/flags.
const char* const flag_codes[] = {
    "AD", "AE", "AF", "AG", "AI", "AL", "AM", "AN", "AO", "AR", "AS",  "AT", "AU", "AW", "AX", "AZ", "BA", "BB", "BD",
    "BE", "BF", "BG", "BH", "BI", "BJ", "BM", "BN", "BO", "BR", "BS",  "BT", "BV", "BW", "BY", "BZ", "CA", "CC", "CD",
    "CF", "CG", "CH", "CI", "CK", "CL", "CM", "CN", "CO", "CR", "CS",  "CU", "CV", "CX", "CY", "CZ", "DE", "DJ", "DK",
    "DM", "DO", "DZ", "EC", "EE", "EG", "EH", "ER", "ES", "ET", "FAM", "FI", "FJ", "FK", "FM", "FO", "FR", "GA", "GB",
    "GD", "GE", "GF", "GH", "GI", "GL", "GM", "GN", "GP", "GQ", "GR",  "GS", "GT", "GU", "GW", "GY", "HK", "HM", "HN",
    "HR", "HT", "HU", "ID", "IE", "IL", "IN", "IO", "IQ", "IR", "IS",  "IT", "JM", "JO", "JP", "KE", "KG", "KH", "KI",
    "KM", "KN", "KP", "KR", "KW", "KY", "KZ", "LA", "LB", "LC", "LI",  "LK", "LR", "LS", "LT", "LU", "LV", "LY", "MA",
    "MC", "MD", "ME", "MG", "MH", "MK", "ML", "MM", "MN", "MO", "MP",  "MQ", "MR", "MS", "MT", "MU", "MV", "MW", "MX",
    "MY", "MZ", "NA", "NC", "NE", "NF", "NG", "NI", "NL", "NO", "NP",  "NR", "NU", "NZ", "OM", "PA", "PE", "PF", "PG",
    "PH", "PK", "PL", "PM", "PN", "PR", "PS", "PT", "PW", "PY", "QA",  "RE", "RO", "RS", "RU", "RW", "SA", "SB", "SC",
    "SD", "SE", "SG", "SH", "SI", "SJ", "SK", "SL", "SM", "SN", "SO",  "SR", "ST", "SV", "SY", "SZ", "TC", "TD", "TF",
    "TG", "TH", "TJ", "TK", "TL", "TM", "TN", "TO", "TR", "TT", "TV",  "TW", "TZ", "UA", "UG", "UM", "US", "UY", "UZ",
    "VA", "VC", "VE", "VG", "VI", "VN", "VU", "WF", "WS", "YE", "YT",  "ZA", "ZM", "ZW",
};

// Builds the map that GetCountryName searches. wxGetTranslation uses the language that is active
// during this call and returns the English text where the catalogue has no entry, so a missing
// translation still leaves a usable name.
std::map<wxString, wxString> TranslateNames()
{
    std::map<wxString, wxString> names;
    // Assigning through the index operator means that a code entered twice would keep the name of
    // the later row.
    for (const Country& country : countries)
        names[country.code] = wxGetTranslation(country.name);
    return names;
}

} // namespace

// Any code gets some text, so callers needn't check the result. An unknown code comes back in
// front of the note: "PS" gives "PS (Full country name not found)". The map is built on the first
// call, which therefore has to come after the language is set up; later calls only search it.
wxString CountryTable::GetCountryName(const wxString& code)
{
    // In the language of the first look-up.
    static const std::map<wxString, wxString> names = TranslateNames();
    const auto name = names.find(code);
    // The note is translated anew in each call, unlike the names. After a change of language the
    // two can differ.
    return name != names.end() ? name->second : code + " " + _("(Full country name not found)");
}

// The index counts from 0 in the flag table, not in an image list: "AD" is 0, "AE" is 1 and "AR"
// is 9, because "AQ" has no flag. A caller that adds it to the start of the flags has to be ready
// for -1, which then points at the image directly before them.
int CountryTable::GetFlagIndex(const wxString& code)
{
    // An empty code takes the same result as an unknown one, but without the log message below.
    if (code.empty())
        return -1;
    // Finds the first code that isn't less than the wanted one, in a few comparisons. This relies
    // on the table being sorted by the same case-sensitive comparison; a code put in the wrong
    // place could be missed, and could hide its neighbours as well. "FAM" stands between "ET" and
    // "FI" for that reason.
    const auto* flag = std::lower_bound(std::begin(flag_codes), std::end(flag_codes), code);
    // The search returns a position even when the code is absent, so both checks are needed. "AQ"
    // stops at "AR", which isn't equal. "de" sorts after all the capitals and stops at the end,
    // where there is nothing to read, so the end has to be tested first.
    if (flag != std::end(flag_codes) && *flag == code)
        return flag - flag_codes;
    // Logged at each failed look-up, not just once per code.
    wxLogMessage("%s flag not found!", code);
    return -1;
}

// Appends one picture for each code, in table order, to whatever the list holds already. The
// pictures have to stay next to each other, since GetFlagIndex knows only the distance from the
// first. Calling it twice on one list adds a second set, with a start of its own.
int CountryTable::AddFlagImages(wxImageList& images)
{
    // Taken before the loop: the count of images so far is the index that the next one gets. A
    // list of 42 images puts "AD" at 42 and "AE" at 43.
    const int first = images.GetImageCount();
    // Each code has to add exactly one image. If one were left out, the flags after it would all
    // be off by one.
    for (const char* code : flag_codes)
        images.Add(ResourceBitmap(std::string("flags/") + code + ".png"));
    return first;
}
