#include "personnel/personal_data/personal_data.h"

#include "foundation/messages.h"
#include "foundation/pesel.h"
#include "foundation/window_message_numbers.h"
#include "main/firms/number_checks.h"
#include "personnel/personal_data/identity_rules.h"
#include "personnel/personal_data/person_rows.h"
#include "platform/system/window_messages.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/typed_in.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int notForeigner = 0; // Cudzoziemiec

QString asParagraph(const QString &text) { return text.isEmpty() ? text : u"\r\n\r\n"_s + text; }

void goOnDespite(const QString &question) {
    constexpr quint16 warningSign = 0x30;
    confirmOrAbort(question, buttonsYesNo | warningSign);
}

} // namespace

PersonalData::PersonalData() {
    PracDaneT->BeforeOpen = handler(this, &PersonalData::PracDaneTBeforeOpen);
    PracDaneT->BeforeInsert = PracDaneT->BeforeEdit = announceChangeOfPerson;
    PracDaneT->OnNewRecord =
        newRow({.usually = handler(this, &PersonalData::PracDaneTNewRecord), .always = [this](TDataSet &) {
                    giveNewRowToCandidate(*PracDaneT);
                    PracDaneT[u"ZgodaPrzetwDanych"].SetAsBoolean(false); // nobody consents for another
                    PracDaneT[u"ZgodaPrzetwDanychMarket"].SetAsBoolean(false);
                }});
    PracDaneT->BeforePost = handler(this, &PersonalData::PracDaneTBeforePost);
    PracDaneT->AfterScroll = handler(this, &PersonalData::PracDaneTAfterScroll);
    PracDaneT[u"NIP"].OnValidate = validateNipField;
    PracDaneT[u"PESEL"].OnValidate = handler(this, &PersonalData::PracDaneTPESELValidate);
    PracDaneT[u"PESEL"].OnChange = handler(this, &PersonalData::PracDaneTPESELChange);
    PracDaneT[u"Data_urodzenia"].OnChange = handler(this, &PersonalData::PracDaneTDataurodzeniaChange);
    PracDaneT[u"Plec"].OnChange = handler(this, &PersonalData::PracDaneTPeChange);
}

void PersonalData::PracDaneTBeforeOpen() {
    upkeep::addColumns(*PracDaneT);
    if (!openAsRowOfPerson(*PracDaneT))
        return;
    addHistoryGroup(*PracDaneT, 1, u"Płeć"_s, {u"Plec"_s});
    addHistoryGroup(*PracDaneT, 2, u"Dowód osobisty"_s,
                    {u"Seria_i_nr_DO"_s, u"Organ_wydajacy_DO"_s, u"Data_wyd_DO"_s, u"Data_wazn_DO"_s});
    addHistoryGroup(*PracDaneT, 3, u"Paszport"_s, {u"Paszport"_s, u"Data_wyd_P"_s, u"Data_wazn_P"_s});
    addHistoryGroup(*PracDaneT, 4, u"Obywatelstwo"_s, {u"Obywatelstwo"_s});
    addHistoryGroup(*PracDaneT, 5, u"Stan cywilny"_s, {u"Stan_cywilny"_s});
}

void PersonalData::PracDaneTNewRecord() {
    PracDaneT[u"Plec"].SetAsInteger(Sex::man);
    PracDaneT[u"Narodowosc"].SetAsString(u"Polska"_s);
    PracDaneT[u"Obywatelstwo"].SetAsString(u"Polskie"_s);
    PracDaneT[u"Stan_cywilny"].SetAsInteger(singleStatusOf(Sex::man));
    PracDaneT[u"Cudzoziemiec"].SetAsInteger(notForeigner);
}

void PersonalData::PracDaneTAfterScroll() {
    if (PracownikT->_LFormHandle != 0)
        sendWindowMessage(PracownikT->_LFormHandle, personalDataScrolledMessage);
}

// --- Fields that follow each other

void PersonalData::PracDaneTPESELValidate() {
    TField &pesel = PracDaneT[u"PESEL"];
    if (pesel.AsString() != peselOfForeigners || PracDaneT[u"Cudzoziemiec"].AsInteger() == notForeigner)
        validatePeselField(pesel);
}

void PersonalData::PracDaneTPESELChange() {
    const QString pesel = PracDaneT[u"PESEL"].AsString();
    if (const std::optional<TDateTime> birth = birthDateInPesel(pesel)) {
        PracDaneT[u"Data_urodzenia"].SetAsDateTime(*birth);
        PracDaneT[u"Plec"].SetAsInteger(sexInPesel(pesel));
        noteChange(PracDaneT[u"Plec"]);
    }
}

// The user completes the number.
void PersonalData::PracDaneTDataurodzeniaChange() {
    TField &pesel = PracDaneT[u"PESEL"];
    const TDateTime birth = PracDaneT[u"Data_urodzenia"].AsDateTime();
    const std::optional<QString> beginning = peselBeginning(birth);
    if (birth == 0 || !beginning || !pesel.AsString().isEmpty())
        return;
    const QScopedValueRollback<decltype(pesel.OnValidate)> unchecked(pesel.OnValidate, nullptr);
    pesel.SetAsString(*beginning);
}

void PersonalData::PracDaneTPeChange() {
    noteChange(PracDaneT[u"Plec"]);
    const int sex = PracDaneT[u"Plec"].AsInteger();
    if (!statusSuitsSex(PracDaneT[u"Stan_cywilny"].AsInteger(), sex))
        PracDaneT[u"Stan_cywilny"].SetAsInteger(singleStatusOf(sex));
}

// --- Before the post

QString PersonalData::valCheckPesel() const {
    return asParagraph(disagreementWithPesel(PracDaneT[u"PESEL"].AsString(),
                                             PracDaneT[u"Data_urodzenia"].AsDateTime(),
                                             PracDaneT[u"Plec"].AsInteger()));
}

QString PersonalData::valCheckPlec() const {
    const TField &sex = PracDaneT[u"Plec"], &status = PracDaneT[u"Stan_cywilny"];
    if ((sex.IsNull() && status.IsNull()) || statusSuitsSex(status.AsInteger(), sex.AsInteger()))
        return {};
    return asParagraph(u"płeć <> stan cywilny"_s);
}

void PersonalData::PracDaneTBeforePost() {
    const TField &nip = PracDaneT[u"NIP"];
    TField &pesel = PracDaneT[u"PESEL"];
    if (nip.IsNull() && pesel.IsNull())
        return;
    if (PracDaneT[u"Cudzoziemiec"].AsInteger() == notForeigner && nip.AsString().isEmpty() &&
        pesel.AsString().isEmpty())
        goOnDespite(u"Nieokreślony NIP i PESEL pracownika! Kontynuować?"_s);
    if (const QString faults = valCheckPlec() + valCheckPesel(); !faults.isEmpty())
        goOnDespite(u"Dane personalne zawierają niezgodności:"_s + faults + asParagraph(u"Kontynuować?"_s));
    // Nobody has completed it: a foreigner may have none, and papers would show it instead of his passport.
    if (isOnlyBegun(pesel.AsString()))
        pesel.Clear();
}
