#pragma once

#include "personnel/personnel_components.h"

// Forms for the insurer about a civil contract, filled from the rows on which the tables stand. They are
// written to files, whose path comes back. The number is a part of the pages' names.
class ZusContractForms : public virtual PersonnelComponents {
public:
    // A contract for a specific work was concluded: two pages, of which the second comes back, or with the
    // name of a file that file in XML.
    void ZUS_RUD_Druk_XML(int number, quint8 kind, int format, const QString &fileName, QString &out) const;
    // Pay for a standstill: the employer's application, and the contractor's for another period.
    void ZUS_RSP_C_Druk(int number, bool isMandate, QString &out) const;
    void ZUS_RSP_CK_Druk(int number, bool, QString &out) const;
};
