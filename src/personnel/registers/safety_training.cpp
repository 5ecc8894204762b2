#include "personnel/registers/safety_training.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/dates/okres.h"
#include "foundation/lib_general.h"
#include "hr/administration_module.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/registers/training_intervals.h"
#include "tables/description/declared_fields.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int initialStage = 0, periodicStage = 2; // Rodzaj_kursu
constexpr int statutoryCourse = 1;                 // Typ_kursu
constexpr int manualWorker = 1;                    // Rodzaj_pracownika of a contract

int safetyKindOfPosition(int position) {
    return position > 0 ? BDM->LkStanowiskaT->Lookup(u"X_I"_s, position, u"RodzajBHP"_s, true).toInt() : 0;
}

[[noreturn]] void refuseInstructionDate(QStringView reason, const TField &limit) {
    Lib::RaiseException(u"Data instruktażu %1 (%2)"_s.arg(reason, limit.AsString()));
}

} // namespace

SafetyTraining::SafetyTraining() {
    // The stage of basic training is no longer offered, but the rows that hold it still show its name.
    const TSI allStages = *std::ranges::find(KursyBHPT->DeclaredCodes, u"Rodzaj_kursu"_s, &TSI::FieldName);
    showAsWords(KursyBHPT[u"Rodzaj_kursu"], [allStages] { return &allStages; });
    KursyBHPT->BeforeOpen = [this, offered = allStages.Texts.first(2)](TDataSet &) {
        KursyBHPT->SetSmallIntValTables(u"Rodzaj_kursu"_s, offered, {initialStage, periodicStage});
    };
    KursyBHPT->OnNewRecord =
        newRow({.usually = [](TDataSet &course) { course[u"Typ_kursu"].SetAsInteger(statutoryCourse); },
                .always = handler(this, &SafetyTraining::KursyBHPTNewRecord)});
    for (const QStringView name : {u"Data_kursu", u"Rodzaj_kursu", u"Typ_kursu"})
        KursyBHPT->FieldByName(name).OnChange = handler(this, &SafetyTraining::bhpUpdateTermin);
    KursyBHPT[u"Instr_stan_od"].OnValidate = [this](TField &) { KursyBHPTInstr_stan_odValidate(); };
    KursyBHPT[u"Instr_stan_do"].OnValidate = [this](TField &) { KursyBHPTInstr_stan_doValidate(); };
}

void SafetyTraining::KursyBHPTNewRecord() {
    KursyBHPT[u"Rodzaj_kursu"].SetAsInteger(KursyBHPT->P_RecordCount() > 0 ? periodicStage : initialStage);
}

// --- The instruction at the workplace

void SafetyTraining::KursyBHPTInstr_stan_odValidate() const {
    const TField &course = KursyBHPT[u"Data_kursu"];
    const TField &from = KursyBHPT[u"Instr_stan_od"], &to = KursyBHPT[u"Instr_stan_do"];
    if (KursyBHPT->DisableEvents() || from.IsNull())
        return;
    if (from.AsDateTime() < course.AsDateTime())
        refuseInstructionDate(u"od nie może być wcześniejsza od daty kursu", course);
    if (!to.IsNull() && from.AsDateTime() > to.AsDateTime())
        refuseInstructionDate(u"od nie może być późniejsza od daty instruktażu do", to);
}

void SafetyTraining::KursyBHPTInstr_stan_doValidate() const {
    const TField &course = KursyBHPT[u"Data_kursu"];
    const TField &from = KursyBHPT[u"Instr_stan_od"], &to = KursyBHPT[u"Instr_stan_do"];
    if (KursyBHPT->DisableEvents() || to.IsNull())
        return;
    if (to.AsDateTime() < course.AsDateTime())
        refuseInstructionDate(u"do nie może być wcześniejsza od daty kursu", course);
    if (!from.IsNull() && to.AsDateTime() < from.AsDateTime())
        refuseInstructionDate(u"do nie może być wcześniejsza od daty instruktażu od", from);
}

// --- The next course

// Asked of the server: a walk would post a contract that is being edited.
int SafetyTraining::positionOn(TDateTime day) const {
    const auto contracts =
        selectRows(u"SELECT [OkresOd], [OkresDo], [X_IStanowiska] FROM UMPRACA WITH (NOLOCK) "
                   u"WHERE [X_IAktZatrudnienie]=:Employment AND %1 "
                   u"ORDER BY [Data_zawarcia_umowy] DESC, [X_I] DESC"_s.arg(approvedContracts),
                   {{u"Employment"_s, ZatrT[u"X_I"].AsInteger()}});
    TDataSet &contract = *contracts;
    while (!contract.Eof() &&
           !CommonPeriods(contract[u"OkresOd"].AsDateTime(), contract[u"OkresDo"].AsDateTime(), day, day))
        contract.Next();
    return contract[u"X_IStanowiska"].AsInteger();
}

bool SafetyTraining::CheckBHPStanowiska(TDateTime ADate) const {
    const int position = positionOn(ADate);
    if (position > 0)
        BDM->LkStanowiskaT->Locate(u"X_I"_s, position, {}, true);
    return safetyKindOfPosition(position) > 0;
}

int SafetyTraining::safetyKindOn(TDateTime day, bool initialTraining) const {
    if (const int kind = safetyKindOfPosition(positionOn(day)); kind > 0)
        return kind;
    UmPracaT->Reopen();
    UmPracaT->_Requery(false, false, false);
    return safetyKindOf({.managing = UmPracaT[u"Kierownik"].AsBoolean(),
                         .manual = UmPracaT[u"Rodzaj_pracownika"].AsInteger() == manualWorker,
                         .inSpecialConditions = !UmPracaT[u"Kod_pracy_w_szczeg_war"].AsString().isEmpty()},
                        initialTraining);
}

void SafetyTraining::bhpUpdateTermin() {
    if (KursyBHPT[u"Data_kursu"].IsNull())
        return;
    const TDateTime day = KursyBHPT[u"Data_kursu"].AsDateTime();
    const int stage = KursyBHPT[u"Rodzaj_kursu"].AsInteger(), course = KursyBHPT[u"Typ_kursu"].AsInteger();
    const bool initial = stage == initialStage;
    TField &due = KursyBHPT[u"Termin_kursu"];
    if (course == statutoryCourse) {
        if (const std::optional<int> months = monthsToNextTraining(safetyKindOn(day, initial), initial))
            due.SetAsDateTime(addMonths(day, *months));
    } else if (stage >= 0) {
        const Variant validity =
            BDM->KursyBHPRodzajT->Lookup(u"X_I"_s, course, initial ? u"waznosc_sw"_s : u"waznosc_so"_s, true);
        due.SetAsDateTime(DodajOkresDoDaty(TOkres::fromColumn(validity.toInt()), true, day));
    }
}
