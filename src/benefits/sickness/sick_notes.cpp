#include "benefits/sickness/sick_notes.h"

#include "benefits/benefits_module.h"
#include "benefits/sickness/note_periods.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/messages.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "tables/description/upkeep.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

SickNote noteIn(const RADOTable &row) {
    const auto day = [&](QStringView column) { return dateOf(row.FieldByName(column).AsDateTime()); };
    return {.letters = {row[u"KodA"].AsBoolean(), row[u"KodB"].AsBoolean(), row[u"KodC"].AsBoolean(),
                        row[u"KodD"].AsBoolean(), row[u"KodE"].AsBoolean()},
            .Kod_pokrewienstwa = row[u"Kod_pokrewienstwa"].AsInteger(),
            .Data_ur_opiek = day(u"Data_ur_opiek"),
            .Data_od = day(u"Data_od"),
            .Data_do = day(u"Data_do"),
            .Data_szp_od = day(u"Data_szp_od"),
            .Data_szp_do = day(u"Data_szp_do")};
}

struct NoteOnCard {
    explicit NoteOnCard(const RADOTable &row)
        : employee(row[u"X_IPracownik"].AsInteger()), periods(periodsOf(noteIn(row))) {
        const SicknessLetters letters = lettersOf(noteIn(row));
        values = {{u"SERIA"_s, row[u"Seria"].Value()},
                  {u"NR"_s, row[u"Nr"].Value()},
                  {u"DATA_WYST"_s, row[u"Data_wystawienia"].Value()},
                  {u"KOD_CHOR1"_s, letters.KOD_CHOR1},
                  {u"KOD_CHOR2"_s, letters.KOD_CHOR2},
                  {u"E_ZLA_IDE"_s, row[u"X_I"].Value()}};
    }

    void insertCard(const TWpisDoKarty &period) const {
        RADOTable &cards = *ZDM->KartZasT;
        const QScopedValueRollback unasked(cards._BeforePostConfirmation, false);
        try {
            cards.Insert();
            const Finally leaveNothingHalfDone([&] { cards.Cancel(); });
            cards[u"OKRES_OD"].SetAsDateTime(period.DataOd);
            cards[u"OKRES_DO"].SetAsDateTime(period.DataDo);
            for (const auto &[name, value] : values)
                cards.FieldByName(name).SetValue(value);
            cards[u"R_NIEOB"].SetAsInteger(period.Rodzaj);
            cards.Post();
        } catch (const AbortException &) { // whatever refused has told why
        } catch (const Exception &failure) {
            ErrorMsg(PDM->PracownikT[u"Nazwisko_Imie"].AsString() + u": "_s + failure.message());
        }
    }

    int employee;
    std::vector<TWpisDoKarty> periods;
    std::vector<std::pair<QString, Variant>> values;
};

bool meetsEmployment(const RADOTable &employment, const TWpisDoKarty &period) {
    const auto meets = [&](const TField &from, const TField &to) {
        return from.AsDateTime() != 0 &&
               CommonPeriods(from.AsDateTime(), to.AsDateTime(), period.DataOd, period.DataDo);
    };
    return meets(employment[u"Od"], employment[u"Do"]) || meets(employment[u"ZOd"], employment[u"ZDo"]);
}

} // namespace

SickNotes::SickNotes() {
    for (RADOTable *const notes : {EZlaT, EZlaAllT}) {
        notes->BeforeOpen = [notes](TDataSet &) {
            notes->CreateTable(false);
            upkeep::addColumn(*notes, u"Zatw");
        };
        notes->BeforeEdit = notes->BeforeDelete = [notes](TDataSet &) {
            if ((*notes)[u"KZ"].AsBoolean())
                throw AbortException();
        };
    }
    EZlaT->OnNewRecord = [this](TDataSet &) { EZlaT[u"Zatw"].SetAsBoolean(true); };
}

void SickNotes::AddEZlaToKZ(RADOTable &Table) {
    if (Table.IsEmpty() || Table[u"Anulowane"].AsBoolean() || Table[u"KZ"].AsBoolean() ||
        !Table[u"Zatw"].AsBoolean())
        return;
    // Read now: the note may be a detail of the employees.
    const NoteOnCard note(Table);
    const TableWalk::Rows all{.detailsFollow = true};
    const TableWalk allEmployees(*PDM->PracownikT, all);
    if (!PDM->PracownikT->Locate(u"X_I"_s, note.employee))
        return;
    RADOTable &employments = *PDM->ZatrT;
    const TableWalk itsEmployments(employments, all);
    for (employments.First(); !employments.Eof(); employments.Next())
        for (const TWpisDoKarty &period : note.periods)
            if (meetsEmployment(employments, period))
                note.insertCard(period);
}
