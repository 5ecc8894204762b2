#include "benefits/deductions/deductions.h"

#include "benefits/deductions/deduction_buffer.h"
#include "foundation/calendar_dates.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "hr/administration_module.h"
#include "payroll/definition_tables.h"
#include "payroll/positions/claimed_details.h"
#include "personnel/personnel_module.h"
#include "tables/field_rules.h"
#include "tables/transaction.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int planChanged = 614, instalmentShown = 629; // what the deductions window is told

const QString closableRegister = u"Potracenia"_s;
const QString openInstalments = u"[X_I_POTR]=:Deduction AND COALESCE([X_I_POZ_L],0)=0 AND "
                                u"COALESCE([X_ZAPL],0)=0"_s;

// An edit that leaves all of these as they were is allowed in a closed period.
constexpr QStringView guardedTerms[] = {u"RODZAJ", u"DATA",  u"OPIS",   u"KWOTA",  u"PROC_BRUTTO",
                                        u"N_MIN",  u"N_MAX", u"N_PLAN", u"IL_RAT", u"NK"};

std::vector<Variant> termsOf(const TDataSet &deduction) {
    std::vector<Variant> terms;
    for (const QStringView name : guardedTerms)
        terms.push_back(deduction.FieldByName(name).Value());
    return terms;
}

bool isNewRow(const RADOTable &table) { return table.State() == TDataSetState::Insert; }

// Shown as "X"; any text entered means yes.
void showAsTick(TField &mark) {
    showAsMark(mark);
    mark.OnSetText = [](TField &field, const QString &text) { field.SetAsBoolean(!text.isEmpty()); };
}

} // namespace

Deductions::Deductions() {
    bindTable();
    bindFields();
    bindInstalments();
}

void Deductions::bindTable() {
    PotrcnT->AroundChange = allOrNothing;
    PotrcnT->OnNewRecord = handler(this, &Deductions::PotrcnTNewRecord);
    PotrcnT->BeforeEdit = handler(this, &Deductions::PotrcnTBeforeEdit);
    PotrcnT->BeforePost = handler(this, &Deductions::PotrcnTBeforePost);
    PotrcnT->AfterPost = [this](TDataSet &) {
        beforeChange.reset();
        const TDateTime from = PotrcnT[u"DATA"].AsDateTime();
        PDM->ValidateZatr(from, from);
    };
    PotrcnT->AfterCancel = handler(this, &Deductions::PotrcnTAfterCancel);
    PotrcnT->BeforeDelete = handler(this, &Deductions::PotrcnTBeforeDelete);
}

void Deductions::bindFields() {
    showAsMark(PotrcnT[u"N_PLAN"]);
    for (TField *term : {&PotrcnT[u"KWOTA"], &PotrcnT[u"IL_RAT"], &PotrcnT[u"N_PLAN"]})
        term->OnValidate = [this](TField &) { checkPlan(); };
    PotrcnT[u"KWOTA"].OnChange = handler(this, &Deductions::PotrcnTKWOTAChange);
    PotrcnT[u"IL_RAT"].OnChange = [this](TField &) {
        if (PotrcnT[u"N_PLAN"].AsBoolean())
            makePlan();
    };
    PotrcnT[u"N_PLAN"].OnChange = handler(this, &Deductions::makePlan);
    PotrcnT[u"X_IKomornik"].OnChange = handler(this, &Deductions::PotrcnTX_IKomornikChange);
    for (TField *limit : {&PotrcnT[u"ZAWIESZ_OD"], &PotrcnT[u"ZAWIESZ_DO"]})
        limit->OnValidate = [this](TField &) {
            ValidateDateFromTo(PotrcnT[u"ZAWIESZ_OD"].AsDateTime(), PotrcnT[u"ZAWIESZ_DO"].AsDateTime());
        };
}

void Deductions::bindInstalments() {
    PozPotrcnT->OnNewRecord = [this](TDataSet &) {
        PozPotrcnT[u"KOR"].SetAsBoolean(false);
        PozPotrcnT[u"X_IKomornik"].SetValue(PotrcnT[u"X_IKomornik"].Value());
    };
    PozPotrcnT->BeforeInsert = handler(this, &Deductions::PozPotrcnTBeforeInsert);
    PozPotrcnT->BeforeEdit = handler(this, &Deductions::PozPotrcnTBeforeEdit);
    PozPotrcnT->AfterPost = handler(this, &Deductions::PozPotrcnTAfterPost);
    PozPotrcnT->BeforeDelete = handler(this, &Deductions::PozPotrcnTBeforeDelete);
    PozPotrcnT->AfterScroll = [this](TDataSet &) { worktime::tellWindow(*PotrcnT, instalmentShown); };
    for (TField *mark : {&PozPotrcnT[u"X_ZAPL"], &PozPotrcnT[u"KOR"]})
        showAsTick(*mark);
    PozPotrcnT[u"X_ZAPL"].OnChange = [this](TField &paid) {
        if (!paid.AsBoolean())
            PozPotrcnT[u"X_DATA_ZAPL"].Clear();
    };
    PozPotrcnT[u"KWOTA"].OnValidate = [this](TField &) {
        if (const auto fitted = fittedToEdited(); fitted && !fitted->fits)
            throw Exception(u"Podana rata jest zbyt duża"_s);
    };
}

// --- The deduction

void Deductions::PotrcnTNewRecord() {
    PotrcnT[u"RODZAJ"].SetAsInteger(0);
    PotrcnT[u"DATA"].SetAsDateTime(MainVar::mainCurDate);
    PotrcnT[u"N_PLAN"].SetAsBoolean(false);
    PotrcnT[u"NK"].SetAsBoolean(false);
    beforeChange = {.deduction = PotrcnT[u"X_I"].AsInteger(), .ofNewDeduction = true};
}

void Deductions::PotrcnTBeforeEdit() {
    termsBeforeEdit = termsOf(*PotrcnT);
    beforeChange = openInstalmentsOf(PotrcnT[u"X_I"].AsInteger());
    paidOneWasEntered = false;
}

void Deductions::PotrcnTBeforePost() {
    if (isNewRow(*PotrcnT) || termsOf(*PotrcnT) != termsBeforeEdit)
        BDM->abortWhenClosed(closableRegister, PotrcnT[u"DATA"].AsDateTime());
    if (PotrcnT[u"KWOTA"].AsCurrency() == Money())
        worktime::refuse(u"Kwota potrącenia nie może być pusta"_s);
    if (paidOneWasEntered && !PotrcnT[u"N_PLAN"].AsBoolean())
        orderByPayment();
    LiczSaldo();
}

void Deductions::PotrcnTBeforeDelete() {
    BDM->abortWhenClosed(closableRegister, PotrcnT[u"DATA"].AsDateTime());
    if (PotrcnT[u"SALDO"].AsCurrency() < PotrcnT[u"KWOTA"].AsCurrency() &&
        Confirm(u"Potrącenie jest już wypłacone. Skasować mimo to?"_s, buttonsYesNo | defaultNo) == answerNo)
        throw AbortException();
    deleteRowsOfMaster(*PozPotrcnT);
}

void Deductions::PotrcnTKWOTAChange() {
    if (isNewRow(*PotrcnT)) {
        constexpr double wholePay = 100;
        PotrcnT[u"PROC_BRUTTO"].SetAsFloat(wholePay);
        PotrcnT[u"N_MIN"].SetAsCurrency({});
        PotrcnT[u"N_MAX"].SetAsCurrency({});
    }
    makePlan();
    std::vector<DeductionInstalment> instalments = storedInstalments();
    setWhenOther(PotrcnT[u"SALDO"], settleBalance(instalments, PotrcnT[u"KWOTA"].AsCurrency()));
}

void Deductions::PotrcnTX_IKomornikChange() {
    if (!PotrcnT->Editing() || !PotrcnT[u"N_PLAN"].AsBoolean())
        return;
    worktime::execute(
        u"UPDATE POZ_POTR SET [X_IKomornik]=:Bailiff WHERE "_s + openInstalments,
        {{u"Bailiff"_s, PotrcnT[u"X_IKomornik"].Value()}, {u"Deduction"_s, PotrcnT[u"X_I"].AsInteger()}});
    claims::showEntries({PozPotrcnT});
}

// The balances that settled instalments leave, and the deduction's own.
void Deductions::LiczSaldo() {
    const std::vector<DeductionInstalment> before = storedInstalments();
    std::vector<DeductionInstalment> instalments = before;
    setWhenOther(PotrcnT[u"SALDO"], settleBalance(instalments, PotrcnT[u"KWOTA"].AsCurrency()));
    bool written = false;
    for (size_t i = 0; i < instalments.size(); ++i)
        if (const auto &balance = instalments[i]._SALDO; balance != before[i]._SALDO) {
            worktime::updateRow(*PozPotrcnT, before[i].X_I,
                                {{u"SALDO"_s, balance ? Variant(*balance) : Variant()}});
            written = true;
        }
    if (written)
        claims::showEntries({PozPotrcnT});
}

// --- Its plan

InstalmentPlan Deductions::currentPlan() const {
    return {PotrcnT[u"KWOTA"].AsCurrency(),
            PotrcnT[u"N_PLAN"].AsBoolean() ? PotrcnT[u"IL_RAT"].AsInteger() : 0};
}

std::vector<DeductionInstalment> Deductions::storedInstalments() const {
    std::vector<DeductionInstalment> instalments;
    const auto rows = claims::entriesOf(*PozPotrcnT, PotrcnT[u"X_I"].AsInteger(), u"[X_I]"_s);
    for (; !rows->Eof(); rows->Next())
        instalments.push_back(instalmentOf(*rows));
    return instalments;
}

// Asked before a term is accepted.
void Deductions::checkPlan() const {
    if (!PotrcnT[u"N_PLAN"].AsBoolean() || PotrcnT[u"IL_RAT"].IsNull())
        return;
    const InstalmentPlan plan = currentPlan();
    if (plan.count < 1 || plan.count > mostInstalments)
        throw Exception(u"Ilość rat musi być w przedziale 1-120"_s);
    if (!isNewRow(*PotrcnT) && hasTooFewInstalments(plan, storedInstalments()))
        throw Exception(u"Potrącenia: Liczba rat jest zbyt mała, aby pokryć całą kwotę potrącenia"_s);
}

// Open instalments are replaced by those of the plan, or by none.
void Deductions::makePlan() {
    if (!PotrcnT->Editing())
        return;
    if (PozPotrcnT->Active())
        PozPotrcnT->CheckBrowseMode();
    const int deduction = PotrcnT[u"X_I"].AsInteger();
    const std::vector<DeductionInstalment> stored = storedInstalments();
    std::vector<Money> amounts;
    if (const InstalmentPlan plan = currentPlan(); plan.count > 0)
        amounts = missingInstalments(plan, stored);
    if (amounts.empty() && std::ranges::all_of(stored, &DeductionInstalment::isSettled))
        return;
    allOrNothing([&] {
        worktime::execute(u"DELETE FROM POZ_POTR WHERE "_s + openInstalments, {{u"Deduction"_s, deduction}});
        for (const Money amount : amounts)
            worktime::insertRow(*PozPotrcnT, {{u"X_I_POTR"_s, deduction},
                                              {u"KWOTA"_s, amount},
                                              {u"X_ZAPL"_s, false},
                                              {u"KOR"_s, false},
                                              {u"X_IKomornik"_s, PotrcnT[u"X_IKomornik"].Value()}});
    });
    claims::showEntries({PozPotrcnT});
    worktime::tellWindow(*PotrcnT, planChanged);
}

Deductions::OpenInstalments Deductions::openInstalmentsOf(int deduction) const {
    OpenInstalments open = {.deduction = deduction};
    const auto rows =
        worktime::selectRows(u"SELECT * FROM POZ_POTR WHERE "_s + openInstalments + u" ORDER BY [X_I]"_s,
                             {{u"Deduction"_s, deduction}});
    for (; !rows->Eof(); rows->Next()) {
        SqlParameters &columns = open.rows.emplace_back();
        for (const TField *field : rows->Fields())
            if (field->FieldName.compare(u"X_I", Qt::CaseInsensitive) != 0)
                columns.emplace_back(field->FieldName, field->Value());
    }
    return open;
}

void Deductions::PotrcnTAfterCancel() {
    const auto before = std::exchange(beforeChange, std::nullopt);
    if (!before || (!before->ofNewDeduction && openInstalmentsOf(before->deduction) == *before))
        return;
    const QString condition = before->ofNewDeduction ? u"[X_I_POTR]=:Deduction"_s : openInstalments;
    allOrNothing([&] {
        worktime::execute(u"DELETE FROM POZ_POTR WHERE "_s + condition,
                          {{u"Deduction"_s, before->deduction}});
        for (const SqlParameters &columns : before->rows)
            insertRow(*PozPotrcnT, columns);
    });
    claims::showEntries({PozPotrcnT});
}

// The contents move, the rows stay: whatever fails, none is lost.
void Deductions::orderByPayment() {
    std::vector<SqlParameters> contents;
    std::vector<int> keys;
    const auto rows = worktime::selectRows(
        u"SELECT A.* FROM POZ_POTR A LEFT JOIN LISTA B ON B.[X_I]=A.[X_I_L] WHERE A.[X_I_POTR]=:Deduction "
        u"ORDER BY COALESCE(B.[Data_wyplaty], A.[X_DATA_ZAPL]), A.[X_I]"_s,
        {{u"Deduction"_s, PotrcnT[u"X_I"].AsInteger()}});
    for (; !rows->Eof(); rows->Next()) {
        keys.push_back((*rows)[u"X_I"].AsInteger());
        SqlParameters &columns = contents.emplace_back();
        for (const TField *field : rows->Fields())
            if (field->FieldName.compare(u"X_I", Qt::CaseInsensitive) != 0 &&
                !field->FieldName.startsWith(u"X_F", Qt::CaseInsensitive))
                columns.emplace_back(field->FieldName, field->Value());
    }
    const std::vector<int> byPayment = keys;
    std::ranges::sort(keys);
    for (size_t i = 0; i < keys.size(); ++i)
        if (keys[i] != byPayment[i])
            worktime::updateRow(*PozPotrcnT, keys[i], contents[i]);
    if (keys != byPayment)
        claims::showEntries({PozPotrcnT});
}

// --- Instalments entered by hand

void Deductions::PozPotrcnTBeforeInsert() {
    OldKwota = {};
    if (FromPotrcnCalled && PotrcnT[u"N_PLAN"].AsBoolean() &&
        int(storedInstalments().size()) >= PotrcnT[u"IL_RAT"].AsInteger())
        throw AbortException();
}

void Deductions::PozPotrcnTBeforeEdit() {
    OldKwota = PozPotrcnT[u"KWOTA"].AsCurrency();
    if (FromPotrcnCalled && !PozPotrcnFromGrid && PozPotrcnT[u"X_I_POZ_L"].AsInteger() > 0 &&
        !PozPotrcnT[u"KOR"].AsBoolean())
        throw AbortException();
}

void Deductions::PozPotrcnTBeforeDelete() {
    const bool belongsToPlan = PotrcnT[u"IL_RAT"].AsInteger() >= int(storedInstalments().size());
    const bool paidOutside = PozPotrcnT[u"X_ZAPL"].AsBoolean() && PozPotrcnT[u"X_I_POZ_L"].AsInteger() == 0;
    if (belongsToPlan || (FromPotrcnCalled && !paidOutside))
        throw AbortException();
}

void Deductions::PozPotrcnTAfterPost() {
    if (FromPotrcnCalled && PozPotrcnT[u"X_ZAPL"].AsBoolean() && !PotrcnT[u"N_PLAN"].AsBoolean())
        paidOneWasEntered = true;
    if (PozPotrcnT[u"KWOTA"].AsCurrency() == OldKwota)
        return;
    const std::vector<DeductionInstalment> stored = storedInstalments();
    const auto fitted = fittedToEdited();
    if (!fitted || !fitted->fits)
        return;
    allOrNothing([&] {
        for (size_t i = 0; i < stored.size(); ++i)
            if (fitted->instalments[i].KWOTA != stored[i].KWOTA)
                worktime::updateRow(*PozPotrcnT, stored[i].X_I, {{u"KWOTA"_s, fitted->instalments[i].KWOTA}});
    });
    claims::showEntries({PozPotrcnT});
    worktime::tellWindow(*PotrcnT, planChanged);
}

std::optional<Deductions::FittedPlan> Deductions::fittedToEdited() const {
    const InstalmentPlan plan = currentPlan();
    FittedPlan fitted = {storedInstalments()};
    auto &instalments = fitted.instalments;
    if (isNewRow(*PozPotrcnT))
        instalments.emplace_back();
    const auto edited = isNewRow(*PozPotrcnT) ? instalments.end() - 1
                                              : std::ranges::find(instalments, PozPotrcnT[u"X_I"].AsInteger(),
                                                                  &DeductionInstalment::X_I);
    const size_t changed = size_t(edited - instalments.begin());
    if (edited == instalments.end() || changed >= size_t(std::max(plan.count, 0)))
        return std::nullopt;
    edited->KWOTA = PozPotrcnT[u"KWOTA"].AsCurrency();
    const bool shareEqually =
        changed + 1 == size_t(plan.count) ||
        Confirm(u"Czy przeliczyć natępne raty proporcjonalnie ?"_s, buttonsYesNo) == answerYes;
    fitted.fits = fitOtherInstalments(instalments, plan, changed, shareEqually);
    return fitted;
}
