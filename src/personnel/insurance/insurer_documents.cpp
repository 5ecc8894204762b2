#include "personnel/insurance/insurer_documents.h"

#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"

std::vector<ZusDocument> insurerDocuments() {
    std::vector<ZusDocument> documents;
    for (const auto &row : DetailRows(*PDM->ZUST, byOperationDate))
        documents.push_back({.kind = row[u"RODZAJ"].toInt(),
                             .title = row[u"KOD_UBEZP"].toString(),
                             .registered = row[u"DATA_REJESTR"].toDateTime(),
                             .deregistered = row[u"DATA_WYREJ"].toDateTime(),
                             .contract = row[u"X_IUmowa"].toInt(),
                             .isSent = row[u"EXP"].toBool()});
    return documents;
}
