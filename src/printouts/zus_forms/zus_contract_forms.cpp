#include "personnel/insurance/zus_contract_forms.h"

#include "foundation/whole_file.h"
#include "personnel/personal_data/person_rows.h"
#include "printouts/printout.h"
#include "printouts/zus_forms/downtime_benefit.h"
#include "printouts/zus_forms/specific_work.h"

using namespace Qt::StringLiterals;

void ZusContractForms::ZUS_RUD_Druk_XML(int number, quint8 kind, int format, const QString &fileName,
                                        QString &out) const {
    constexpr int application = 2;
    SpecificWorkNotice notice;
    withRowsOfEmployee([&] { notice = currentSpecificWork(kind); });
    if (fileName.isEmpty()) {
        const QString form = u"_zus_rud"_s, secondPage = temporaryPage(form, number, 2);
        writeSpecificWorkPages(notice, temporaryPage(form, number, 1), secondPage);
        out = secondPage;
        return;
    }
    const QString extension = u".xml"_s;
    const QString path = fileName.endsWith(extension) ? fileName : fileName + extension;
    writeWholeFile(path,
                   format == application ? specificWorkApplication(notice) : specificWorkImport(notice));
    out = path;
}

void ZusContractForms::ZUS_RSP_C_Druk(int number, bool isMandate, QString &out) const {
    withRowsOfEmployee([&] { FillRspC(number, isMandate, out); });
}

void ZusContractForms::ZUS_RSP_CK_Druk(int number, bool, QString &out) const {
    withRowsOfEmployee([&] { FillRspCK(number, out); });
}
