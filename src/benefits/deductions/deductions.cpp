#include "benefits/deductions/deductions.h"

#include "benefits/deductions/deduction_buffer.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "hr/administration_module.h"
#include "payroll/definition_tables.h"
#include "payroll/positions/claimed_details.h"
#include "payroll/system_fields/kind_names.h"
#include "personnel/personnel_module.h"
#include "tables/description/field_rules.h"
#include "tables/details_of_edit.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"
#include "tables/silent_refusal.h"
#include "tables/transaction.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

const QString closableRegister = u"Potracenia"_s;

constexpr QStringView terms[] = {u"RODZAJ", u"DATA",   u"OPIS",   u"KWOTA", u"PROC_BRUTTO", u"N_MIN",
                                 u"N_MAX",  u"N_PLAN", u"IL_RAT", u"NK",    u"X_IKomornik"};
// An edit that leaves all of these as they were is allowed in a closed period.
constexpr std::span guardedTerms = std::span(terms).first(std::size(terms) - 1);
// Pay lists take instalments while a stored deduction is being edited, and the edit may be given up. So these
// change the instalments only with the post.
constexpr QStringView planTerms[] = {u"KWOTA", u"N_PLAN", u"IL_RAT"};
constexpr QStringView recipient[] = {u"X_IKomornik"};

const QString instalmentIsTaken = u"Rata jest już potrącona na liście płac"_s;

std::vector<Variant> termsOf(const TDataSet &deduction) {
    std::vector<Variant> values;
    for (const QStringView name : terms)
        values.push_back(deduction.FieldByName(name).Value());
    return values;
}

bool isChanged(const std::vector<Variant> &before, const TDataSet &deduction,
               std::span<const QStringView> some) {
    for (size_t i = 0; i < before.size(); ++i)
        if (std::ranges::count(some, terms[i]) > 0 && deduction.FieldByName(terms[i]).Value() != before[i])
            return true;
    return false;
}

bool isNewRow(const RADOTable &table) { return table.State() == TDataSetState::Insert; }

// What was entered before the amount stays. Programs that fill in every column send 0 for an empty one.
void setWhenEmpty(TField &term, int usual) {
    if (term.AsFloat() == 0)
        term.SetAsInteger(usual);
}

Money sumOf(const std::vector<DeductionInstalment> &instalments) {
    Money sum;
    for (const DeductionInstalment &each : instalments)
        sum += each.KWOTA;
    return sum;
}

// As they were before somebody changed them by hand. What others have taken or given back meanwhile stays,
// and the open ones share what that leaves.
std::vector<DeductionInstalment> withoutChanges(const std::vector<DeductionInstalment> &before,
                                                const std::vector<DeductionInstalment> &stored,
                                                const InstalmentPlan &plan) {
    std::vector<DeductionInstalment> instalments;
    for (const DeductionInstalment &each : stored) {
        const auto former = std::ranges::find(before, each.X_I, &DeductionInstalment::X_I);
        if (each.isSettled() || (former != before.end() && former->isSettled()))
            instalments.push_back(each);
        else if (former != before.end())
            instalments.push_back(*former);
    }
    for (DeductionInstalment each : before)
        if (!each.isSettled() && !std::ranges::count(stored, each.X_I, &DeductionInstalment::X_I)) {
            each.X_I = 0; // it was deleted
            instalments.push_back(each);
        }
    if (plan.count == 0 || sumOf(instalments) == plan.total)
        return instalments;
    const int bailiff = before.empty() ? 0 : before.back().IKomor;
    return withOpenAmounts(instalments, missingInstalments(plan, instalments), bailiff);
}

} // namespace

Deductions::Deductions() {
    bindTable();
    bindFields();
    bindInstalments();
}

void Deductions::bindTable() {
    PotrcnT->BeforeOpen = [this](TDataSet &) { nameKindsAfterFields(*PotrcnT); };
    keepDetailsOfEdit(
        *PotrcnT,
        {.remove = [this](int deduction) { takeBackInstalments({.deduction = deduction, .isNew = true}); },
         .restore =
             [this](int deduction, NotesOfEdit & /*edit*/) {
                 if (beforeChange && beforeChange->deduction == deduction)
                     takeBackInstalments(*beforeChange);
             }});
    PotrcnT->OnNewRecord = newRow({.usually =
                                       [](TDataSet &deduction) {
                                           deduction[u"RODZAJ"].SetAsInteger(0);
                                           for (const QStringView flag : {u"N_PLAN", u"NK"})
                                               deduction.FieldByName(flag).SetAsBoolean(false);
                                       },
                                   .always = handler(this, &Deductions::PotrcnTNewRecord)});
    PotrcnT->BeforeEdit = handler(this, &Deductions::PotrcnTBeforeEdit);
    PotrcnT->BeforePost = handler(this, &Deductions::PotrcnTBeforePost);
    PotrcnT->AfterPost = [this](TDataSet &) {
        const TDateTime from = PotrcnT[u"DATA"].AsDateTime();
        PDM->ValidateZatr(from, from);
    };
    PotrcnT->AfterCancel = handler(this, &Deductions::PotrcnTAfterCancel);
    PotrcnT->BeforeDelete = handler(this, &Deductions::PotrcnTBeforeDelete);
}

void Deductions::bindFields() {
    showAsMark(PotrcnT[u"N_PLAN"]);
    for (TField *term : {&PotrcnT[u"KWOTA"], &PotrcnT[u"N_PLAN"]})
        term->OnValidate = [this](TField &) { checkPlan(); };
    PotrcnT[u"IL_RAT"].OnValidate = [this](TField &count) {
        if (PotrcnT[u"N_PLAN"].AsBoolean() && (count.AsInteger() < 1 || count.AsInteger() > mostInstalments))
            throw Exception(u"Ilość rat musi być w przedziale 1-120"_s);
        checkPlan();
    };
    PotrcnT[u"KWOTA"].OnChange = handler(this, &Deductions::PotrcnTKWOTAChange);
    PotrcnT[u"IL_RAT"].OnChange = [this](TField &) {
        if (isNewRow(*PotrcnT) && PotrcnT[u"N_PLAN"].AsBoolean())
            makePlan();
    };
    PotrcnT[u"N_PLAN"].OnChange = [this](TField &) {
        if (isNewRow(*PotrcnT))
            makePlan();
    };
    PotrcnT[u"X_IKomornik"].OnChange = [this](TField &) {
        if (isNewRow(*PotrcnT))
            PotrcnTX_IKomornikChange();
    };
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
    const auto changingByHand = [this](void (Deductions::*check)()) {
        return [this, check](TDataSet &) {
            if (PotrcnT->State() == TDataSetState::Edit) {
                if (isChanged(termsBeforeEdit, *PotrcnT, planTerms))
                    throw Exception(u"Zapisz najpierw zmienione potrącenie: wtedy powstaną jego raty"_s);
                if (const int deduction = PotrcnT[u"X_I"].AsInteger(); !beforeChange)
                    beforeChange = {.deduction = deduction,
                                    .plan = currentPlan(),
                                    .instalments = storedInstalments(deduction)};
            }
            (this->*check)();
        };
    };
    PozPotrcnT->BeforeInsert = changingByHand(&Deductions::PozPotrcnTBeforeInsert);
    PozPotrcnT->BeforeEdit = changingByHand(&Deductions::PozPotrcnTBeforeEdit);
    // What a list has withheld stays, unless it is marked as a correction: that holds when the list is
    // computed again.
    PozPotrcnT->BeforePost = [this](TDataSet &) {
        if (isNewRow(*PozPotrcnT) || PozPotrcnFromGrid || PozPotrcnT[u"KOR"].AsBoolean())
            return;
        const auto instalments = storedInstalments(PozPotrcnT[u"X_I_POTR"].AsInteger());
        const auto former =
            std::ranges::find(instalments, PozPotrcnT[u"X_I"].AsInteger(), &DeductionInstalment::X_I);
        if (former != instalments.end() && former->I_POZ_L > 0 &&
            (former->KWOTA != PozPotrcnT[u"KWOTA"].AsCurrency() ||
             former->ZAPL != PozPotrcnT[u"X_ZAPL"].AsBoolean()))
            throw Exception(instalmentIsTaken);
    };
    const auto settle = [this] { // an instalment may be paid in cash, and nobody edits the deduction
        if (PotrcnT->Editing())
            return; // its post does it
        const Money former = PotrcnT[u"SALDO"].AsCurrency();
        std::vector<DeductionInstalment> instalments = currentInstalments();
        const std::vector<DeductionInstalment> before = instalments;
        const Money balance = settleBalance(instalments, PotrcnT[u"KWOTA"].AsCurrency());
        storeInstalments(PotrcnT[u"X_I"].AsInteger(), before, instalments);
        if (balance == former)
            return;
        updateRow(*PotrcnT, PotrcnT[u"X_I"].AsInteger(), {{u"SALDO"_s, balance}});
        showChanges(*PotrcnT);
    };
    PozPotrcnT->AfterPost = [this, settle](TDataSet &) {
        PozPotrcnTAfterPost();
        settle();
    };
    PozPotrcnT->AfterDelete = [settle](TDataSet &) { settle(); };
    PozPotrcnT->BeforeDelete = changingByHand(&Deductions::PozPotrcnTBeforeDelete);
    PozPotrcnT->AfterScroll = [this](TDataSet &) { worktime::tellWindow(*PotrcnT, instalmentShownMessage); };
    for (TField *mark : {&PozPotrcnT[u"X_ZAPL"], &PozPotrcnT[u"KOR"]})
        editAsMark(*mark);
    PozPotrcnT[u"X_ZAPL"].OnChange = [this](TField &paid) {
        if (!paid.AsBoolean())
            PozPotrcnT[u"X_DATA_ZAPL"].Clear();
    };
    PozPotrcnT[u"KWOTA"].OnValidate = handler(this, &Deductions::PozPotrcnTKWOTAValidate);

    TmpPozPotrcnT->NoRefs = true;
    TmpPozPotrcnT->BeforeOpen = [this](TDataSet &) { // the user's own, and empty with each open
        TmpPozPotrcnT->TableName = u"TEMP4_"_s + QString::number(MainVar::mainUserIde);
        TmpPozPotrcnT->DropTable();
        TmpPozPotrcnT->CreateTable(true);
    };
}

// --- The deduction

void Deductions::PotrcnTNewRecord() {
    PotrcnT[u"DATA"].SetAsDateTime(MainVar::mainCurDate);
    beforeChange = {.deduction = PotrcnT[u"X_I"].AsInteger(), .isNew = true};
    if (PotrcnT[u"N_PLAN"].AsBoolean()) // a copy, which else would be taken whole
        makePlan();
}

void Deductions::PotrcnTBeforeEdit() {
    termsBeforeEdit = termsOf(*PotrcnT);
    beforeChange.reset();
    paidOneWasEntered = false;
}

void Deductions::PotrcnTBeforePost() {
    const bool isNew = isNewRow(*PotrcnT);
    if (isNew || isChanged(termsBeforeEdit, *PotrcnT, guardedTerms))
        BDM->abortWhenClosed(closableRegister, *PotrcnT, u"DATA");
    if (PotrcnT[u"KWOTA"].AsCurrency() == Money())
        worktime::refuse(u"Kwota potrącenia nie może być pusta"_s);
    if (!isNew && isChanged(termsBeforeEdit, *PotrcnT, planTerms)) {
        checkPlan(); // again: more may be paid by now
        makePlan();
    }
    if (!isNew && isChanged(termsBeforeEdit, *PotrcnT, recipient))
        PotrcnTX_IKomornikChange();
    if (paidOneWasEntered && !PotrcnT[u"N_PLAN"].AsBoolean())
        orderByPayment();
    LiczSaldo();
}

void Deductions::PotrcnTBeforeDelete() {
    BDM->abortWhenClosed(closableRegister, *PotrcnT, u"DATA");
    if (PotrcnT[u"SALDO"].AsCurrency() < PotrcnT[u"KWOTA"].AsCurrency())
        confirmOrAbort(u"Potrącenie jest już wypłacone. Skasować mimo to?"_s, buttonsYesNo | defaultNo);
    deleteRowsOfMaster(*PozPotrcnT);
}

void Deductions::PotrcnTKWOTAChange() {
    if (isNewRow(*PotrcnT)) {
        constexpr int wholePay = 100, noLimit = 0;
        setWhenEmpty(PotrcnT[u"PROC_BRUTTO"], wholePay);
        setWhenEmpty(PotrcnT[u"N_MIN"], noLimit);
        setWhenEmpty(PotrcnT[u"N_MAX"], noLimit);
        makePlan();
    }
    std::vector<DeductionInstalment> instalments = currentInstalments();
    setWhenOther(PotrcnT[u"SALDO"], settleBalance(instalments, PotrcnT[u"KWOTA"].AsCurrency()));
}

void Deductions::PotrcnTX_IKomornikChange() {
    if (!PotrcnT->Editing() || !PotrcnT[u"N_PLAN"].AsBoolean())
        return;
    const std::vector<DeductionInstalment> before = currentInstalments();
    std::vector<DeductionInstalment> instalments = before;
    for (DeductionInstalment &each : instalments)
        if (!each.isSettled())
            each.IKomor = PotrcnT[u"X_IKomornik"].AsInteger();
    storeInstalments(PotrcnT[u"X_I"].AsInteger(), before, instalments);
}

// The balances that settled instalments leave, and the deduction's own.
void Deductions::LiczSaldo() {
    const std::vector<DeductionInstalment> before = currentInstalments();
    std::vector<DeductionInstalment> instalments = before;
    setWhenOther(PotrcnT[u"SALDO"], settleBalance(instalments, PotrcnT[u"KWOTA"].AsCurrency()));
    storeInstalments(PotrcnT[u"X_I"].AsInteger(), before, instalments);
}

// --- Its instalments on the server

std::vector<DeductionInstalment> Deductions::storedInstalments(int deduction) const {
    return readAll(claims::entriesOf(*PozPotrcnT, deduction, u"[X_I]"_s), instalmentOf);
}

std::vector<DeductionInstalment> Deductions::currentInstalments() const {
    return storedInstalments(PotrcnT[u"X_I"].AsInteger());
}

void Deductions::storeInstalments(int deduction, const std::vector<DeductionInstalment> &before,
                                  const std::vector<DeductionInstalment> &now) {
    const std::vector<claims::Detail> stored = claims::storedForms(before, columnsOf),
                                      wanted = claims::storedForms(now, columnsOf);
    if (stored == wanted)
        return;
    allOrNothing([&] { claims::storeDetails(*PozPotrcnT, deduction, stored, wanted); });
    showChanges(*PozPotrcnT);
}

void Deductions::PotrcnTAfterCancel() {
    if (const auto before = std::exchange(beforeChange, std::nullopt))
        rado::clearUpAfterEdit([this, before = *before] { takeBackInstalments(before); });
}

void Deductions::takeBackInstalments(const BeforeChange &before) {
    const std::vector<DeductionInstalment> stored = storedInstalments(before.deduction);
    storeInstalments(before.deduction, stored,
                     before.isNew ? std::vector<DeductionInstalment>()
                                  : withoutChanges(before.instalments, stored, before.plan));
}

// --- Its plan

InstalmentPlan Deductions::currentPlan() const {
    return {PotrcnT[u"KWOTA"].AsCurrency(),
            PotrcnT[u"N_PLAN"].AsBoolean() ? PotrcnT[u"IL_RAT"].AsInteger() : 0};
}

// Asked before a term is accepted.
void Deductions::checkPlan() const {
    if (!PotrcnT[u"N_PLAN"].AsBoolean() || PotrcnT[u"IL_RAT"].IsNull())
        return;
    if (!isNewRow(*PotrcnT) && hasTooFewInstalments(currentPlan(), currentInstalments()))
        throw Exception(u"Potrącenia: Liczba rat jest zbyt mała, aby pokryć całą kwotę potrącenia"_s);
}

// Open instalments become those of the plan, or go when there is none.
void Deductions::makePlan() {
    if (!PotrcnT->Editing())
        return;
    if (PozPotrcnT->Active())
        PozPotrcnT->CheckBrowseMode();
    const std::vector<DeductionInstalment> before = currentInstalments();
    const InstalmentPlan plan = currentPlan();
    storeInstalments(PotrcnT[u"X_I"].AsInteger(), before,
                     withOpenAmounts(before,
                                     plan.count > 0 ? missingInstalments(plan, before) : std::vector<Money>(),
                                     PotrcnT[u"X_IKomornik"].AsInteger()));
    worktime::tellWindow(*PotrcnT, deductionPlanMessage);
}

// The contents move, the rows stay: whatever fails, none is lost.
void Deductions::orderByPayment() {
    std::vector<SqlParameters> contents;
    std::vector<int> keys;
    const auto rows = selectRows(
        u"SELECT A.* FROM POZ_POTR A LEFT JOIN LISTA B ON B.[X_I]=A.[X_I_L] WHERE A.[X_I_POTR]=:Deduction "
        u"ORDER BY COALESCE(B.[Data_wyplaty], A.[X_DATA_ZAPL]), A.[X_I]"_s,
        {{u"Deduction"_s, PotrcnT[u"X_I"].AsInteger()}});
    for (const TDataSet &row : rows) {
        keys.push_back(row[u"X_I"].AsInteger());
        SqlParameters &columns = contents.emplace_back();
        for (const TField *field : row.Fields())
            if (field->FieldName.compare(u"X_I", Qt::CaseInsensitive) != 0 &&
                !field->FieldName.startsWith(u"X_F", Qt::CaseInsensitive))
                columns.emplace_back(field->FieldName, field->Value());
    }
    const std::vector<int> byPayment = keys;
    std::ranges::sort(keys);
    for (size_t i = 0; i < keys.size(); ++i)
        if (keys[i] != byPayment[i])
            updateRow(*PozPotrcnT, keys[i], contents[i]);
    if (keys != byPayment)
        showChanges(*PozPotrcnT);
}

// --- Instalments entered by hand

void Deductions::PozPotrcnTBeforeInsert() {
    OldKwota = {};
    if (FromPotrcnCalled && PotrcnT[u"N_PLAN"].AsBoolean() &&
        int(currentInstalments().size()) >= PotrcnT[u"IL_RAT"].AsInteger())
        throw AbortException();
}

void Deductions::PozPotrcnTBeforeEdit() {
    OldKwota = PozPotrcnT[u"KWOTA"].AsCurrency();
    if (FromPotrcnCalled && !PozPotrcnFromGrid && PozPotrcnT[u"X_I_POZ_L"].AsInteger() > 0 &&
        !PozPotrcnT[u"KOR"].AsBoolean())
        throw AbortException();
}

void Deductions::PozPotrcnTBeforeDelete() {
    const bool belongsToPlan = PotrcnT[u"IL_RAT"].AsInteger() >= int(currentInstalments().size());
    const bool paidOutside = PozPotrcnT[u"X_ZAPL"].AsBoolean() && PozPotrcnT[u"X_I_POZ_L"].AsInteger() == 0;
    if (belongsToPlan || (FromPotrcnCalled && !paidOutside))
        abortSilently(u"Rata należy do planu spłat. Można zmienić liczbę rat"_s);
    if (PozPotrcnT[u"X_I_POZ_L"].AsInteger() > 0) // the next list would take it again
        throw Exception(instalmentIsTaken);
}

void Deductions::PozPotrcnTAfterPost() {
    if (FromPotrcnCalled && PozPotrcnT[u"X_ZAPL"].AsBoolean() && !PotrcnT[u"N_PLAN"].AsBoolean())
        paidOneWasEntered = true;
    if (PozPotrcnT[u"KWOTA"].AsCurrency() == OldKwota)
        return;
    const auto store = [this](const std::vector<DeductionInstalment> &instalments) {
        storeInstalments(PotrcnT[u"X_I"].AsInteger(), currentInstalments(), instalments);
        worktime::tellWindow(*PotrcnT, deductionPlanMessage);
    };
    if (auto plan = planWithEdited(); plan && plan->fitOthers(othersShareEqually))
        store(plan->instalments);
    else if (!plan && PotrcnT[u"N_PLAN"].AsBoolean() && PozPotrcnT[u"X_ZAPL"].AsBoolean())
        store(sharingTheRest(currentInstalments()));
}

// After a payment beside the plan.
std::vector<DeductionInstalment>
Deductions::sharingTheRest(const std::vector<DeductionInstalment> &instalments) const {
    const InstalmentPlan plan = {PotrcnT[u"KWOTA"].AsCurrency(), int(instalments.size())};
    return withOpenAmounts(instalments, missingInstalments(plan, instalments),
                           PotrcnT[u"X_IKomornik"].AsInteger());
}

// The others follow once the changed one is posted.
void Deductions::PozPotrcnTKWOTAValidate() {
    auto plan = planWithEdited();
    if (!plan)
        return;
    othersShareEqually = plan->isLastChanged() || Confirm(u"Czy przeliczyć natępne raty proporcjonalnie ?"_s,
                                                          buttonsYesNo) == answerYes;
    if (!plan->fitOthers(othersShareEqually))
        throw Exception(u"Podana rata jest zbyt duża"_s);
}

std::optional<Deductions::ChangedPlan> Deductions::planWithEdited() const {
    ChangedPlan changed = {currentPlan(), currentInstalments()};
    if (isNewRow(*PozPotrcnT))
        changed.instalments.emplace_back();
    const int key = isNewRow(*PozPotrcnT) ? 0 : PozPotrcnT[u"X_I"].AsInteger();
    const auto edited = std::ranges::find(changed.instalments, key, &DeductionInstalment::X_I);
    changed.place = int(edited - changed.instalments.begin());
    if (edited == changed.instalments.end() || changed.place >= changed.terms.count)
        return std::nullopt;
    edited->KWOTA = PozPotrcnT[u"KWOTA"].AsCurrency();
    return changed;
}
