#pragma once

#include <QStringView>

// Conditions in SQL on contracts of employment (UMPRACA). A simulated, planned or rejected one holds for
// nothing that is counted or paid; planned ones are shown where the firm plans contracts.
inline constexpr QStringView approvedContracts = u"([X_Sym]=0) AND ([Status]=0)";
inline constexpr QStringView approvedAndPlannedContracts = u"([X_Sym]=0) AND ([Status]<2)";
