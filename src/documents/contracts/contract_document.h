#pragma once

#include "documents/catalogue/built_in_document.h"

// What all papers on the current row of "UMOWY O PRACĘ" have in common.

std::vector<DocumentContent::Tag> contractTags(std::initializer_list<DocumentContent::Tag> own);
void prepareContract(BuiltInDocument &document);
void setContractTags(BuiltInDocument &document);
QString currentContractKind(); // "na czas określony"; empty without a contract

inline constexpr QStringView fullTime = u"#PełnyWymiar#";
void setFullTime(BuiltInDocument &document);

void setEmployeesForms(BuiltInDocument &document); // "#Zapoznalem#" and "#Zatrudnionym#" of a man or a woman
