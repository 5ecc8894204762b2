/*
 * Computes tag values that a record's fields do not hold ready, with a branch for each category
 * that has such values. SetAdditionalCommonTags wraps OnlyCurrentRecord in a Give and hands that
 * to the helper of the category, so that the helpers need not know whether they serve a loop or a
 * single record. Positions of a pay list go to SetPositionTags instead, and a category without a
 * case sets nothing.
 */
#include "documents/values/record_tags.h"

#include "documents/documents_module.h"
#include "documents/engine/html.h"
#include "documents/engine/picture_file.h"
#include "documents/values/gendered_words.h"
#include "documents/values/position_tags.h"
#include "foundation/lib_text.h"
#include "foundation/my_lib_text.h"
#include "main/data.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

// Gives tags to the record that counts, or to each record of a loop: one without a value would end it.
struct Give {
    bool OnlyCurrentRecord;

    void operator()(const QString &tag, const TagText &value, const QString &whenEmpty = emptyCell) const {
        OnlyCurrentRecord ? RmlDM->SetCommonTagValue(tag, value, whenEmpty)
                          : RmlDM->SetCommonTagAValue(tag, value, whenEmpty);
    }
};

void addressPeople(std::span<const GenderedWord> words, ctOps mode, bool isWoman, const Give &give) {
    for (const GenderedWord &word : words)
        give(word.tag(mode), word.of(isWoman));
}

// Takes the firm from DM->FirmT, so for ctFirma the table passed to SetAdditionalCommonTags plays
// no part.
void describeFirm(const Give &give) {
    const RADOTable &firm = *DM->FirmT;
    const TField &logo = firm[u"Logo"];
    give(u"#F_LogoFirmy#"_s, pictureFile(logo), {});
    give(u"#F_BrakLogo#"_s, MyLib::BoolToStr(logo.IsNull()));
    give(u"#F_AdresSiedziby#"_s, PDM->GetAdres(firm, {}, false, false, u"ul."_s, true, false));
    const QString givenName = firm[u"Imie_os_reprez"].AsString();
    // The form of address follows from the given name: Anna ends in A and gets the words for a
    // woman, Jan gets those for a man, and so does an empty name. Upper case comes first so that
    // the last letter matches however the name was typed.
    addressPeople(representativeWords(), ctFirma, Lib::PLUpperCase(givenName).endsWith(u'A'), give);
}

// One row holds the three addresses in fields that differ by their prefix; the firm's own address
// is read without one.
void writeAddresses(const RADOTable &addresses, const Give &give) {
    for (const auto &[prefix, tag] : {std::pair{u"Z_"_s, u"#A_AdresZamieszkania#"_s},
                                      {u"M_"_s, u"#A_AdresZameldowania#"_s},
                                      {u"K_"_s, u"#A_AdresKorespondencyjny#"_s}})
        give(tag, PDM->GetAdres(addresses, prefix, false, false, u"ul."_s, true, false));
}

// StanOnly is asked first and gives the position whatever the kind of work says. Otherwise the
// kind of work leads and the position follows it, one of them stands alone if the other is empty,
// and with neither the text is empty. The result is given out as markup, which is why both texts
// pass through html.
QString workAgreed(const QString &work, const QString &position) {
    const QString itsPosition = u"stanowisko: <b>%1</b>"_s.arg(html(position));
    if (DM->FirmT[u"StanOnly"].AsBoolean())
        return itsPosition;
    if (work.isEmpty())
        return position.isEmpty() ? QString() : itsPosition;
    const QString itsWork = u"rodzaj umówionej pracy: <b>%1</b>"_s.arg(html(work));
    return position.isEmpty() ? itsWork : itsWork + u" na stanowisku <b>%1</b>"_s.arg(html(position));
}

void describeWork(const RADOTable &contracts, const Give &give) {
    const QString work = contracts[u"Rodzaj_pracy"].AsString(),
                  position = contracts[u"Nazwa_stanowiska"].AsString();
    give(u"#UP_N_Zawód#"_s, work);
    give(u"#UP_N_Stanowisko#"_s, position);
    give(u"#UP_N_Rodzaj_pracy#"_s, TagText::markup(workAgreed(work, position)));
}

} // namespace

void SetAdditionalCommonTags(ctOps mode, RADOTable &Table, bool OnlyCurrentRecord) {
    const Give give{OnlyCurrentRecord};
    switch (mode) {
    case ctFirma:
        return describeFirm(give);
    case ctPracDane:
        // A Plec of 0 means a woman here; other numbers choose the words for a man.
        return addressPeople(employeeWords(), mode, Table[u"Plec"].AsInteger() == 0, give);
    case ctAdres:
        return writeAddresses(Table, give);
    case ctUmPraca:
        return describeWork(Table, give);
    case ctPozList:
        return SetPositionTags(OnlyCurrentRecord);
    default:
        return;
    }
}
