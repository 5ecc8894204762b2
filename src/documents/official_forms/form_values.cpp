/*
 * Turns a person's row into the values that several forms share. The identity text is chosen by
 * priority, starting with PESEL, while the two setters put a logo path and a flag into the
 * document they are given.
 */
#include "documents/official_forms/form_values.h"

#include "documents/catalogue/built_in_document.h"
#include "documents/values/personal_data.h"
#include "foundation/pesel.h"
#include "personnel/personnel_module.h"
#include "tables/column_rights.h"
#include "tables/rado_table.h"

using namespace Qt::StringLiterals;

QString IdentityDocumentText(const RADOTable &person) {
    const auto textOf = [](const TField &field) { return field.AsString().trimmed(); };
    if (!textOf(person[u"PESEL"]).isEmpty())
        return {};
    const TField &foreigner = person[u"Cudzoziemiec"], &number = person[u"NrDokNIP"],
                 &card = person[u"Seria_i_nr_DO"], &passport = person[u"Paszport"];
    // This branch comes before the two below, so a foreigner's own entry wins even when an
    // identity card or a passport is recorded too.
    if (foreigner.AsInteger() != 0)
        return foreigner.DisplayText() + u", "_s + asUserMaySee(number, number.AsString());
    if (!textOf(card).isEmpty())
        return u"Dowód osobisty, "_s + asUserMaySee(card, NoSpace(textOf(card)));
    if (!textOf(passport).isEmpty())
        return u"Paszport, "_s + asUserMaySee(passport, NoSpace(textOf(passport)));
    return {};
}

void setHealthFundLogo(BuiltInDocument &document) {
    document.set(u"#NFZ_Logo#", TagText::markup(u"#Sciezka_img#nfz.bmp"_s));
}

void setLackOfPesel(BuiltInDocument &document, const TField &pesel) {
    // The demand applies only to a field of the current employee's table; a child's PESEL passes
    // without it.
    if (pesel.DataSet() == &*PDM->PracDaneT)
        requirePersonalData();
    // A PESEL of the wrong length counts as lacking, just like an empty one.
    document.setFlag(u"#BrakPesel#", pesel.AsString().trimmed().size() != peselLength);
}
