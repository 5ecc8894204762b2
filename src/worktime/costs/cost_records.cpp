/*
 * Ties the events of the cost records to the rules of their kinds and sums the records over a
 * period. Opening the table first loads the kinds, since both the calculated P columns and their
 * texts go by the method of the kind with that number. A new record starts with the dates of the
 * visible pay list or of the current month, and with the place of the current employment.
 * GetKwotaKosztu and GetKoszt read the records by date instead of going through the open table.
 */
#include "worktime/costs/cost_records.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_number.h"
#include "tables/description/upkeep.h"
#include "worktime/costs/stored_costs.h"
#include "worktime/registrations/hours_text.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

// A P column holds a plain number, and the method of its kind decides how it reads: 90 is an hour
// and a half for byMinutes and 90 percent for byPercent. The number is checked against the loaded
// kinds before it is used as an index, because there may be fewer kinds than columns.
QString costKeyText(const TField &key, int kindNumber) {
    if (key.IsNull() || kindNumber > dtmTabele->IlKosztNazwy)
        return {};
    switch (dtmTabele->arrKosztRodzaj[size_t(kindNumber - 1)]) {
    case CostMethod::byMinutes:
        return Lib::IntToHoursStr(key.Value().toInt(), 60);
    case CostMethod::byPercent:
        return formatAmount(key.AsCurrency()) + u'%';
    default:
        return formatAmount(key.AsCurrency());
    }
}

} // namespace

// The department is copied in any case, the other two keys only under mainExDzial. It reads the
// row on which the employments stand, so that must be the right one beforehand.
void takePlaceOfEmployment(TDataSet &record) {
    record[u"X_I_DZIALU"].SetAsInteger(PDM->ZatrT[u"X_IDzial"].AsInteger());
    if (!MainVar::mainExDzial)
        return;
    record[u"X_I_ODDZIALU"].SetAsInteger(PDM->ZatrT[u"X_IOddzial"].AsInteger());
    record[u"X_I_ZESPOLU"].SetAsInteger(PDM->ZatrT[u"X_IZespol"].AsInteger());
}

CostRecords::CostRecords() {
    tblKoszty->BeforeOpen = handler(this, &CostRecords::tblKosztyBeforeOpen);
    tblKoszty->AfterOpen = handler(this, &CostRecords::tblKosztyAfterOpen);
    tblKoszty->OnNewRecord = handler(this, &CostRecords::tblKosztyNewRecord);
    tblKoszty->OnCalcFields = handler(this, &CostRecords::tblKosztyCalcFields);
    // Deleting is held to the same check as posting, and the first day of the record decides which
    // period is looked at.
    tblKoszty->BeforePost = tblKoszty->BeforeDelete = [this](TDataSet &) {
        BDM->abortWhenClosed(u"Koszty"_s, *tblKoszty, u"OD_DATY");
    };
    tblKoszty->AfterPost = [this](TDataSet &) {
        PDM->ValidateZatr(tblKoszty[u"OD_DATY"].AsDateTime(), tblKoszty[u"DO_DATY"].AsDateTime());
    };
    tblKoszty[u"DO_DATY"].OnValidate = [this](TField &lastDay) {
        ValidateDateFromTo(tblKoszty[u"OD_DATY"].AsDateTime(), lastDay.AsDateTime());
    };
    for (int kind = 1; kind <= mostCostKinds; ++kind) {
        showMinutesAsHours(tblKoszty->FieldByName(u"GP%1"_s.arg(kind)));
        // The number is captured by value, as the handler is called long after the loop has ended.
        tblKoszty->FieldByName(u"P%1"_s.arg(kind)).OnGetText = [kind](TField &key, QString &text, bool) {
            text = costKeyText(key, kind);
        };
    }
}

// The kinds must be loaded before the first row arrives, since tblKosztyCalcFields goes through
// arrKosztRodzaj.
void CostRecords::tblKosztyBeforeOpen() {
    dtmTabele->WczytajKosztParametry();
    upkeep::addColumns(*tblKoszty);
}

void CostRecords::tblKosztyAfterOpen() {
    for (RADOTable *library : {tblRodzKoszt, tblProjKoszty1, tblProjKoszty2, tblProjKoszty3})
        library->Reopen();
}

void CostRecords::tblKosztyNewRecord() {
    const bool forList = LDM->ListaT->Active() && LDM->ListaVisible;
    // Without a visible list the record covers the whole month of mainCurDate, from its first day
    // to its last.
    const CardMonth month = CardMonth::of(MainVar::mainCurDate);
    tblKoszty[u"OD_DATY"].SetAsDateTime(forList ? LDM->ListaT[u"Od"].AsDateTime() : month.first());
    tblKoszty[u"DO_DATY"].SetAsDateTime(forList ? LDM->ListaT[u"Do"].AsDateTime() : month.last());
    takePlaceOfEmployment(*tblKoszty);
    if (MainVar::mainExDzial)
        tblKoszty[u"X_I_JEDNOSTKI"].SetAsInteger(PDM->ZatrT[u"X_IJednostka"].AsInteger());
    if (MainVar::mainPracodawcy)
        tblKoszty[u"X_I_PRACODAWCY"].SetAsInteger(PDM->ZatrT[u"X_IPracodawcy"].AsInteger());
}

// For a third kind by minutes the value of GP3 goes into P3. Methods without a key column are
// passed over, but the counter still moves on, so later kinds keep their own numbers.
void CostRecords::tblKosztyCalcFields() {
    int kind = 0;
    for (const CostMethod method : dtmTabele->arrKosztRodzaj) {
        const QString number = QString::number(++kind), column = costKeyOf(method).column.toString();
        if (!column.isEmpty())
            tblKoszty->FieldByName(u'P' + number)
                .SetAsCurrency(tblKoszty->FieldByName(column + number).Value().toMoney());
    }
}

// Gives 0 for an unknown number, for a kind that does not book entered amounts and when no list is
// open. The lookup at Kod_WKO - 1 relies on the kinds being numbered without gaps in their order.
Money CostRecords::GetKwotaKosztu(int Kod_WKO) {
    const auto kinds = dtmTabele->costKinds();
    if (Kod_WKO < 1 || Kod_WKO > std::min(int(kinds->size()), mostCostKinds) ||
        (*kinds)[size_t(Kod_WKO - 1)].method != CostMethod::byAmounts || !LDM->ListaT->Active())
        return {};
    Money sum;
    for (const CostRecord &record :
         costRecordsBetween(LDM->ListaT[u"Od"].AsDateTime(), LDM->ListaT[u"Do"].AsDateTime()))
        sum += record.KWOTA[Kod_WKO];
    return sum;
}

// All three sums run over every kind, whatever its method, and Mode picks the one returned.
// Minutes are not turned into hours, and a mode without a key column gives 0.
double CostRecords::GetKoszt(TDateTime FromDate, TDateTime ToDate, int Mode) {
    double minutes = 0, percent = 0;
    Money amount;
    for (const CostRecord &record : costRecordsBetween(FromDate, ToDate))
        for (int kind = 1; kind <= mostCostKinds; ++kind) {
            minutes += record.GP[kind];
            amount += record.KWOTA[kind];
            percent += record.PROCENT[kind];
        }
    switch (CostMethod(Mode)) {
    case CostMethod::byMinutes:
        return minutes;
    case CostMethod::byAmounts:
        return amount.toDouble();
    case CostMethod::byPercent:
        return percent;
    default:
        return 0;
    }
}
