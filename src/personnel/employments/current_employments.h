#pragma once

#include "personnel/personnel_components.h"

// The current employments of the current employee (ZatrT). Each has a name of its own, one is the main one,
// and at most one has the tax relief. A card number belongs to one employee.
class CurrentEmployments : public virtual PersonnelComponents {
public:
    CurrentEmployments();

    bool EnableEmptyZatrDelete = false; // without it an employment is never deleted

private:
    void ZatrTAfterEdit();
    void ZatrTBeforePost();
    void ZatrTAfterPost();
    void ZatrTBeforeDelete();
    void ZatrTAfterDelete();
    void ZatrTNrKartyRCPValidate(const TField &number) const;

    int employeeOfRow() const;
    void leaveForHistory();
    void ZatrCheckDefault();
    void keepAMainEmployment();
    void ZatrCheckUlgaPodatkowa();
    void changeOtherEmployments(QStringView condition, const std::function<void()> &assign);
    void renewStaffingSlot() const;
};
