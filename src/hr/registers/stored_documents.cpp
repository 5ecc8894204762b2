#include "hr/registers/stored_documents.h"

#include "foundation/main_var.h"
#include "tables/upkeep.h"

using namespace Qt::StringLiterals;

StoredDocuments::StoredDocuments() {
    LogT->BeforeOpen = [this](TDataSet &) {
        upkeep::addColumns(*LogT, {u"PUBLISHED", u"ACCEPTED", u"PACZKA", u"PDF_IMAGE", u"PUB_TIME",
                                   u"ACC_TIME", u"PDF_SIGNED_BY"});
        upkeep::widen(*LogT, u"FILENAME");
    };
    DocT->BeforeOpen = [this](TDataSet &) { upkeep::addColumn(*DocT, u"Pdf_signed_by"); };
    DocT->OnNewRecord = [](TDataSet &document) {
        document[u"Data"].SetAsDateTime(MainVar::mainCurDate);
        document[u"Teczka"].SetAsInteger(0);
    };
}
