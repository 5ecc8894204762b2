#pragma once

#include "main/firms/offices.h"

#include <optional>

// A tax office has an account for each tax.

inline constexpr QStringView officeAccountColumns[] = {u"CIT", u"VAT", u"PIT", u"INNE"}; // by rrachOps

QString officeAccount(const TDataSet &offices, rrachOps kind);  // in the current row
std::optional<QString> accountOfOffice(int ide, rrachOps kind); // none: there is no such office
