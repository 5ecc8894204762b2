// Forms for people who work abroad and stay insured in Poland: applications for the certificate A1, of
// somebody who works in several states (US-4) and of a civil servant (US-29), and the certificate E101.

#include "documents/catalogue/built_in_document.h"
#include "documents/engine/boxes.h"
#include "documents/official_forms/form_values.h"
#include "foundation/lib_text.h"
#include "foundation/my_lib_text.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "tables/column_rights.h"

using namespace Qt::StringLiterals;

namespace {

// Appends the tags that setNumbers fills, after the form's own. A form that declares its tags
// through this function should therefore call setNumbers in its fill, and a tag added to one of
// the two belongs in the other as well.
std::vector<DocumentContent::Tag> withNumbers(std::vector<DocumentContent::Tag> own) {
    own.insert(own.end(), {{u"#PESEL_w_polach#", u"PESEL pracownika w polach"},
                           {u"#NIP_w_polach#", u"NIP firmy w polach"},
                           {u"#REGON_w_polach#", u"REGON firmy w polach"},
                           {u"#Dokument_tożsamości#", u"Dokument osoby bez numeru PESEL"}});
    return own;
}

// Without a number the boxes are left to be filled in by hand.
TagText inBoxes(const QString &number, int boxesWithoutIt, const BoxStyle &style) {
    // An empty number becomes a row of spaces, for example 14 of them for a missing PESEL, so that
    // blank boxes are still drawn. A number that is present isn't padded to that count: its own
    // text decides what goes into the boxes.
    return boxes(number.trimmed().isEmpty() ? QString(boxesWithoutIt, u' ') : Lib::PLUpperCase(number),
                 style);
}

// What differs between the forms: how the numbers were prepared and how large the boxes are. REGON
// isn't here because setNumbers reads it in the same way for both.
struct Numbers {
    QString pesel, nip;
    BoxStyle ofPerson, ofFirm;
};

void setNumbers(BuiltInDocument &document, const Numbers &numbers) {
    // The rights are checked on the column, but the text shown is the one the caller prepared. The
    // check comes before the boxes are made, so they are built from what the user may see.
    const QString pesel = asUserMaySee(PDM->PracDaneT[u"PESEL"], numbers.pesel);
    document.set(u"#PESEL_w_polach#", inBoxes(pesel, 14, numbers.ofPerson));
    document.set(u"#NIP_w_polach#", inBoxes(numbers.nip, 10, numbers.ofFirm));
    document.set(u"#REGON_w_polach#", inBoxes(DM->FirmT[u"Regon"].AsString().trimmed(), 14, numbers.ofFirm));
    // This is empty for somebody with a PESEL, so the boxes and the identity document complement
    // each other.
    document.set(u"#Dokument_tożsamości#", IdentityDocumentText(*PDM->PracDaneT));
}

const DocumentContent::Registration applicationOfWorkerInSeveralStates{{
    .document = 156,
    .tags = withNumbers({{u"#NFZ_Logo#"}, {u"#BrakPesel#"}}),
    .prepare = openPersonalData,
    .fill =
        [](BuiltInDocument &document) {
            static constexpr BoxStyle style{.width = 15, .height = 15, .rowWidth = 200};
            document.set(u"#HTMLTitle#", u"US-4"_s);
            setHealthFundLogo(document);
            setLackOfPesel(document, PDM->PracDaneT[u"PESEL"]);
            // The numbers go in as they are stored, apart from spaces trimmed off the NIP, whereas
            // US-29 below passes both through OnlyDigits first.
            setNumbers(document, {.pesel = PDM->PracDaneT[u"PESEL"].AsString(),
                                  .nip = DM->FirmT[u"NIP"].AsString().trimmed(),
                                  .ofPerson = style,
                                  .ofFirm = style});
        },
}};

const DocumentContent::Registration applicationOfCivilServant{{
    .document = 164,
    .tags = withNumbers({}),
    .prepare = openPersonalData,
    .fill =
        [](BuiltInDocument &document) {
            for (const QStringView title : {u"#HTMLTitle#", u"#TytułDokumentu#"})
                document.set(title, u"Wniosek o wydanie zaświadczenia A1 (US-29)"_s);
            // The firm's boxes are as wide as the person's but lower, which is why the two styles
            // are kept apart in Numbers.
            setNumbers(document, {.pesel = OnlyDigits(PDM->PracDaneT[u"PESEL"].AsString()),
                                  .nip = OnlyDigits(DM->FirmT[u"NIP"].AsString()),
                                  .ofPerson = {.width = 25, .height = 25},
                                  .ofFirm = {.width = 25, .height = 15}});
        },
}};

// Registered by its number alone: it has no fill here, so none of the values above are set for it.
const DocumentContent::Registration certificateOfPosting{{.document = 133}};

} // namespace
