#include "personnel/registers/remote_work.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "hr/administration_module.h"
#include "hr/registers/approval_stamp.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

RemoteWork::RemoteWork() {
    PracaZdalnaT->BeforeOpen = handler(this, &RemoteWork::PracaZdalnaTBeforeOpen);
    PracaZdalnaT->BeforeInsert = handler(this, &RemoteWork::PracaZdalnaTBeforeInsert);
    PracaZdalnaT->OnNewRecord = newRow({.usually =
                                            [](TDataSet &period) {
                                                period[u"DoKP"].SetAsInteger(RemotePeriod::notEntered);
                                                period[u"OdGodz"].SetAsDateTime(encodeTime(8, 0, 0));
                                                period[u"DoGodz"].SetAsDateTime(encodeTime(16, 0, 0));
                                            },
                                        .always = handler(this, &RemoteWork::PracaZdalnaTNewRecord)});
    PracaZdalnaT->BeforeEdit = handler(this, &RemoteWork::PracaZdalnaTBeforeEdit);
    PracaZdalnaT->BeforePost = handler(this, &RemoteWork::PracaZdalnaTBeforePost);
    PracaZdalnaT->BeforeDelete = handler(this, &RemoteWork::PracaZdalnaTBeforeDelete);
    PracaZdalnaT[u"PracaZdalnaOD"].OnValidate = handler(this, &RemoteWork::PracaZdalnaTPracaZdalnaODValidate);
    PracaZdalnaT[u"PracaZdalnaDO"].OnValidate = handler(this, &RemoteWork::PracaZdalnaTPracaZdalnaDOValidate);
    TmpPracaZdalnaT->BeforeOpen = [this](TDataSet &) { TmpPracaZdalnaT->RFilter = PracaZdalnaT->RFilter; };
}

void RemoteWork::PracaZdalnaTBeforeOpen() {
    PracaZdalnaT->CreateTable(false);
    upkeep::addColumns(*PracaZdalnaT);
}

RemotePeriod RemoteWork::currentRemotePeriod() const {
    return {.from = PracaZdalnaT[u"PracaZdalnaOD"].AsDateTime(),
            .to = PracaZdalnaT[u"PracaZdalnaDO"].AsDateTime(),
            .entry = PracaZdalnaT[u"DoKP"].AsInteger(),
            .approved = PracaZdalnaT[u"Status"].AsInteger() == statusApproved,
            .fromHour = PracaZdalnaT[u"OdGodz"].AsDateTime(),
            .toHour = PracaZdalnaT[u"DoGodz"].AsDateTime()};
}

void RemoteWork::PracaZdalnaTBeforeInsert() {
    OldPZStatus = -1;
    remotePeriodBefore = {};
}

void RemoteWork::PracaZdalnaTBeforeEdit() {
    OldPZStatus = PracaZdalnaT[u"Status"].AsInteger();
    remotePeriodBefore = currentRemotePeriod();
}

void RemoteWork::PracaZdalnaTNewRecord() {
    PracaZdalnaT[u"X_IPracownik"].SetAsInteger(PracownikT[u"X_I"].AsInteger());
    PracaZdalnaT[u"X_IZatrudnienie"].SetAsInteger(ZatrT[u"X_I"].AsInteger());
    // Today would be refused, and with it every new row, while the employment has yet to begin.
    const TDateTime day = std::max(MainVar::mainCurDate, ZatrT[u"Od"].AsDateTime());
    PracaZdalnaT[u"PracaZdalnaOD"].SetAsDateTime(day);
    PracaZdalnaT[u"PracaZdalnaDO"].SetAsDateTime(day);
    PracaZdalnaT[u"Status"].SetAsInteger(statusApproved);
}

void RemoteWork::PracaZdalnaTPracaZdalnaODValidate() {
    const TField &from = PracaZdalnaT[u"PracaZdalnaOD"];
    if (from.IsNull())
        Lib::RaiseException(u"Data początkowa nie może być pusta"_s);
    if (const TDateTime employed = ZatrT[u"Od"].AsDateTime(); from.AsDateTime() < employed)
        Lib::RaiseException(u"Data początkowa mniejsza od daty zatrudnienia. Wpisz np. "_s +
                            dateToStr(employed));
}

void RemoteWork::PracaZdalnaTPracaZdalnaDOValidate() {
    if (PracaZdalnaT[u"PracaZdalnaDO"].IsNull())
        Lib::RaiseException(u"Data końcowa nie może być pusta"_s);
    ValidateDateFromTo(PracaZdalnaT[u"PracaZdalnaOD"].AsDateTime(),
                       PracaZdalnaT[u"PracaZdalnaDO"].AsDateTime());
}

// Planned and rejected periods hold their days too.
void RemoteWork::refuseRemoteOverlap(const RemotePeriod &period) const {
    const auto others = selectRows(
        u"SELECT [PracaZdalnaOD], [PracaZdalnaDO] FROM PRACA_ZDALNA WITH (NOLOCK) "
        u"WHERE [X_I]<>:Ide AND [X_IZatrudnienie]=:Employment"_s,
        {{u"Ide"_s, PracaZdalnaT[u"X_I"].AsInteger()}, {u"Employment"_s, ZatrT[u"X_I"].AsInteger()}});
    for (const TDataSet &other : others)
        if (CommonPeriods(other[u"PracaZdalnaOD"].AsDateTime(), other[u"PracaZdalnaDO"].AsDateTime(),
                          period.from, period.to))
            Lib::RaiseException(u"Znaleziono pracę zdalną w tym samym okresie."_s);
}

void RemoteWork::PracaZdalnaTBeforePost() {
    const RemotePeriod period = currentRemotePeriod();
    BDM->abortWhenClosed(u"PracaZdalna"_s, *PracaZdalnaT, u"PracaZdalnaOD");
    ValidateDateFromTo(period.from, period.to); // the beginning may have been moved past the end
    refuseRemoteOverlap(period);
    // Unlike in all other registers, it is the web users' decisions that are stamped.
    if (isWebUser() && PracaZdalnaT[u"Status"].AsInteger() != OldPZStatus)
        stampStatus(*PracaZdalnaT);
    if (PDM->GetZatrIndParams(u"PZToKP"))
        replaceRemoteDaysInCards(remotePeriodBefore, period);
    else if (period.approved && period.entry != RemotePeriod::notEntered)
        WarningMsg(u"Praca zdalna nie trafi do kart pracy, dopóki firma nie włączy opcji PZToKP"_s);
}

void RemoteWork::PracaZdalnaTBeforeDelete() {
    const RemotePeriod period = currentRemotePeriod();
    BDM->abortWhenClosed(u"PracaZdalna"_s, period.from);
    if (PDM->GetZatrIndParams(u"PZToKP"))
        replaceRemoteDaysInCards(period, {});
}
