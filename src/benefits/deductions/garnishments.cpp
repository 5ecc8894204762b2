#include "benefits/deductions/garnishments.h"

#include "benefits/deductions/garnishment_limits.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/messages.h"
#include "payroll/definition_tables.h"
#include "personnel/detail_rows.h"
#include "tables/description/field_rules.h"
#include "tables/new_row.h"
#include "tables/silent_refusal.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int enteredByHand = -1;                          // in place of a position
constexpr double mostOfPay = 50, mostOfPayForAlimony = 60; // percent
constexpr QStringView takenByList = u"Tę kwotę potrąciła już lista płac";

} // namespace

Garnishments::Garnishments() {
    KomorT->OnNewRecord =
        newRow({.usually = handler(this, &Garnishments::KomorTNewRecord),
                .always = handler(this, &Garnishments::CountPozostalo)}); // nothing was taken for a copy
    KomorT->BeforePost = [this](TDataSet &) { // alimony without a total is for the deductions
        if (KomorT[u"KWOTA"].AsCurrency() <= Money())
            worktime::refuse(u"Kwota potrącenia nie może być pusta"_s);
    };
    KomorT->BeforeDelete = handler(this, &Garnishments::KomorTBeforeDelete);
    KomorT[u"KWOTA"].OnChange = handler(this, &Garnishments::CountPozostalo);
    for (TField *limit : {&KomorT[u"ZAWIESZ_OD"], &KomorT[u"ZAWIESZ_DO"]})
        limit->OnValidate = [this](TField &) {
            ValidateDateFromTo(KomorT[u"ZAWIESZ_OD"].AsDateTime(), KomorT[u"ZAWIESZ_DO"].AsDateTime());
        };
    // Old rows hold other numbers too.
    KomorT[u"RODZAJ"].OnGetText = [](TField &kind, QString &text, bool) {
        text = kind.AsInteger() == alimony ? u"alimenty"_s : u"pozostałe"_s;
    };
    KomorT[u"RODZAJ"].OnSetText = [](TField &kind, const QString &text) {
        kind.SetAsInteger(text == u"alimenty" ? alimony : 0);
    };

    KomorT[u"RODZAJ"].OnChange = [this](TField &kind) {
        const bool isAlimony = kind.AsInteger() == alimony;
        TField &share = KomorT[u"PROCENT"];
        if (share.AsFloat() == (isAlimony ? mostOfPay : mostOfPayForAlimony)) // else somebody has chosen it
            share.SetAsFloat(isAlimony ? mostOfPayForAlimony : mostOfPay);
    };

    PozKomorT->OnNewRecord = [this](TDataSet &) {
        PozKomorT[u"X_I_POZLISTY"].SetAsInteger(enteredByHand);
        PozKomorT[u"KOR"].SetAsBoolean(false);
    };
    PozKomorT->OnCalcFields = [this](TDataSet &) {
        PozKomorT[u"K"].SetAsBoolean(PozKomorT[u"X_I_POZLISTY"].AsInteger() == enteredByHand);
    };
    PozKomorT->BeforeEdit = handler(this, &Garnishments::PozKomorTBeforeEdit);
    PozKomorT->BeforeDelete = handler(this, &Garnishments::PozKomorTBeforeDelete);
    PozKomorT->AfterPost = PozKomorT->AfterDelete = handler(this, &Garnishments::CountPozostalo);
    for (TField *mark : {&PozKomorT[u"K"], &PozKomorT[u"KOR"]})
        showAsMark(*mark);
}

void Garnishments::KomorTNewRecord() {
    KomorT[u"PROCENT"].SetAsFloat(mostOfPay);
    KomorT[u"KWOTA"].SetAsCurrency({});
    KomorT[u"RODZAJ"].SetAsInteger(0);
    KomorT[u"KOLEJNOSC"].SetAsInteger(0);
}

void Garnishments::CountPozostalo() {
    Money balance = KomorT[u"KWOTA"].AsCurrency();
    for (const auto &settlement : DetailRows::fromServer(*PozKomorT, u"X_I"_s, KomorT[u"X_I"].AsInteger()))
        balance -= settlement[u"KWOTA"].toMoney();
    if (!KomorT->Editing())
        KomorT->Edit();
    setWhenOther(KomorT[u"POZOSTALO"], balance);
}

void Garnishments::KomorTBeforeDelete() {
    if (KomorT[u"POZOSTALO"].AsCurrency() < KomorT[u"KWOTA"].AsCurrency())
        confirmOrAbort(u"Potrącenie jest już wypłacone. Skasować mimo to?"_s, buttonsYesNo | defaultNo);
    deleteRowsOfMaster(*PozKomorT);
}

void Garnishments::PozKomorTBeforeEdit() {
    if (PozKomorT[u"X_I_POZLISTY"].AsInteger() >= 0 && !PozKomorT[u"KOR"].AsBoolean() && !PozKomorFromGrid)
        abortSilently(takenByList.toString());
}

void Garnishments::PozKomorTBeforeDelete() {
    if (PozKomorT[u"X_I_POZLISTY"].AsInteger() >= 0)
        abortSilently(takenByList.toString());
}
