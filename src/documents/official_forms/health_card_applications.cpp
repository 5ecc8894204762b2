// Applications to the health fund for the European health insurance card, and for the certificate in its
// place.

#include "documents/catalogue/built_in_document.h"
#include "documents/catalogue/template_body.h"
#include "documents/engine/open_tables.h"
#include "documents/official_forms/form_values.h"
#include "main/data.h"
#include "personnel/personnel_module.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

// The headings of these forms have the light shade of the installation's printouts.
template <int document>
QStringList withShadeOfPrintouts() {
    // An optional # and then only letters or digits: "#ececec" and "silver" pass, while an empty
    // text or "rgb(1,2,3)" doesn't, and the default shade is used instead. The value goes straight
    // into the markup, so nothing that could end an attribute gets through.
    static const QRegularExpression colour(u"^#?[0-9A-Za-z]+$"_s);
    const QString defaultShade = u"#ececec"_s;
    const QString shade = DM->ReadProgramIniString(u"Wydruki HTML"_s, u"LightGrey"_s, defaultShade);
    // The template holds the word LightGrey as a placeholder, and every occurrence in its lines is
    // replaced. The match is case-sensitive, so a template that spells it differently keeps its
    // own colour.
    return templateBody(document).replaceInStrings(u"LightGrey"_s,
                                                   shade.contains(colour) ? shade : defaultShade);
}

// The part common to all five registrations. It needs no personal data, which is why the forms
// without a PESEL flag can use it directly.
void fill(BuiltInDocument &document) {
    document.set(u"#HTMLTitle#", u"EKUZ"_s);
    setHealthFundLogo(document);
}

void fillForEmployee(BuiltInDocument &document) {
    fill(document);
    // The table has to be open before its PESEL is read for the flag below.
    openWithMasters(*PDM->PracDaneT);
    setLackOfPesel(document, PDM->PracDaneT[u"PESEL"]);
}

void fillForFamily(BuiltInDocument &document) {
    fill(document);
    // Here the flag describes the child's row, not the employee's, so it is DzieciT that must be
    // open.
    openWithMasters(*PDM->DzieciT);
    setLackOfPesel(document, PDM->DzieciT[u"PESEL"]);
}

// The number appears twice, as the document and as the template argument. Both must agree, or the
// form would be printed with the body of another one.
const DocumentContent::Registration forTemporaryStay{{.document = 125,
                                                      .tags = {{u"#NFZ_Logo#"}, {u"#BrakPesel#"}},
                                                      .fill = fillForEmployee,
                                                      .body = withShadeOfPrintouts<125>}};
const DocumentContent::Registration forWork{{.document = 140,
                                             .tags = {{u"#NFZ_Logo#"}, {u"#BrakPesel#"}},
                                             .fill = fillForEmployee,
                                             .body = withShadeOfPrintouts<140>}};
const DocumentContent::Registration forFamilyMember{{.document = 134,
                                                     .tags = {{u"#NFZ_Logo#"}, {u"#BrakPesel#"}},
                                                     .fill = fillForFamily,
                                                     .body = withShadeOfPrintouts<134>}};
// Neither this form nor the next declares the PESEL flag or its own body, so the shade from the
// ini file isn't applied to them here.
const DocumentContent::Registration forUninsured{{.document = 150, .tags = {{u"#NFZ_Logo#"}}, .fill = fill}};
const DocumentContent::Registration certificateInPlaceOfCard{
    {.document = 151, .tags = {{u"#NFZ_Logo#"}}, .fill = fill}};

} // namespace
