#include "main/firms/office_accounts.h"

#include "main/data.h"

using namespace Qt::StringLiterals;

QString officeAccount(const TDataSet &offices, rrachOps kind) {
    const auto place = size_t(kind); // callers take it from a column
    return place < std::size(officeAccountColumns)
               ? offices.FieldByName(officeAccountColumns[place]).AsString()
               : QString();
}

std::optional<QString> accountOfOffice(int ide, rrachOps kind) {
    if (!DM->LkUrzSkarbT->Locate(u"X_I"_s, ide, {}, true))
        return {};
    return officeAccount(*DM->LkUrzSkarbT, kind);
}
