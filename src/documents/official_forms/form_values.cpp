#include "documents/official_forms/form_values.h"

#include "documents/catalogue/built_in_document.h"
#include "foundation/my_lib_text.h"
#include "tables/rado_table.h"

using namespace Qt::StringLiterals;

QString IdentityDocumentText(const RADOTable &person) {
    const auto textOf = [](const TField &field) { return field.AsString().trimmed(); };
    if (!textOf(person[u"PESEL"]).isEmpty())
        return {};
    if (const TField &foreigner = person[u"Cudzoziemiec"]; foreigner.AsInteger() != 0)
        return foreigner.DisplayText() + u", "_s + person[u"NrDokNIP"].AsString();
    if (const QString card = textOf(person[u"Seria_i_nr_DO"]); !card.isEmpty())
        return u"Dowód osobisty, "_s + NoSpace(card);
    if (const QString passport = textOf(person[u"Paszport"]); !passport.isEmpty())
        return u"Paszport, "_s + NoSpace(passport);
    return {};
}

void setHealthFundLogo(BuiltInDocument &document) {
    document.set(u"#NFZ_Logo#", TagText::markup(u"#Sciezka_img#nfz.bmp"_s));
}

void setLackOfPesel(BuiltInDocument &document, const TField &pesel) {
    static constexpr int digits = 11; // whatever they are
    document.set(u"#BrakPesel#", MyLib::BoolToStr(pesel.AsString().trimmed().size() != digits));
}
