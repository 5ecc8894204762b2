#pragma once

#include "payroll/lists/definition_layout.h"
#include "payroll/lists/income_categories.h"
#include "payroll/pay_list_components.h"

class NotesOfEdit;

// DefListPolaT: the columns of the current definition as rows that people add, remove and put in order. The
// post of the definition turns them into its slots and X_Indeks. Who rather writes those himself, as hosts
// do, gets them checked all the same.
class DefinitionItems : public virtual PayListComponents {
public:
    DefinitionItems();

    void dflstCreateDefListPolaT(); // from the definition's row
    void dflstUpdateLp();

    // The names that an item may take, by which people choose them.
    void dflstCreatePolaLista();
    QStringList dflstPolaLista;

    // Marks the category of a system field or a component beside those that are marked already.
    void CheckWPOSys(int SysI, IncomeCategories &WPO) const;
    void CheckWPOSkl(int SklI, IncomeCategories &WPO) const;

protected:
    void arrangeDefinition();                  // before its post
    void keepItems() { shown = currentRow(); } // behind it
    void forgetItems();

private:
    // What the items were made of: a stored definition by its key, a new one by its insert.
    struct Row {
        int X_I = 0;
        std::shared_ptr<NotesOfEdit> insert;
        ListLayout layout;
        friend bool operator==(const Row &, const Row &) = default;
    };
    Row currentRow() const;

    void showItem(const DefinitionItem &item);
    std::vector<DefinitionItem> items() const;
    void beginItemChange();
    void changeShownItem();
    void DefListPolaTBeforePost();

    std::optional<Row> shown;
    bool building = false;
};
