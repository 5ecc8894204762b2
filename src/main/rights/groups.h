#pragma once

#include "main/rights_components.h"

// The rows of RIGHTS: the built-in groups and their protection, and the copies that firms with rights of
// their own keep of each group.
class RightsGroups : public virtual RightsComponents {
public:
    QString EditNAZWA; // the group's name when its edit began

    void CreateBuiltInGroups(); // those that are missing, with their rows in TBRIGHTS

    // A firm with rights of its own hears of a new group by its name alone, or not at all while it is away.
    // The group begins there with the rights that it has elsewhere: without any it could do everything.
    void completeLocalGroups() const;

    [[noreturn]] void refuseChangeOfGroup() const;

protected:
    RightsGroups();

private:
    void addBuiltInGroup(QStringView name);
    bool hasWebUsers();
    // Runs the statement in each firm with local rights, whose RIGHTS stands for "%1", once the change of the
    // group is stored; gives their names.
    QStringList inLocalRights(const QString &statement,
                              const std::vector<std::pair<QString, Variant>> &values);

    // Those of the group being edited, which its change writes at once.
    std::map<QString, std::vector<Variant>> rowsBeforeEdit;
    void restoreRows();

    void RightsTAfterOpen();
    void RightsTNewRecord();
    void RightsTBeforeEdit();
    void RightsTNAZWAChange();
    void RightsTBeforePost();
    void RightsTAfterPost();
    void RightsTBeforeCancel();
    void RightsTBeforeDelete();
    void RightsTAfterDelete();
};
