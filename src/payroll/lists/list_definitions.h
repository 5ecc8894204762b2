#pragma once

#include "payroll/kept_rows.h"
#include "payroll/lists/definition_items.h"
#include "payroll/lists/list_definition.h"

// Which components and system fields a pay list carries, and in which order.
class ListDefinitions : public DefinitionItems {
public:
    ListDefinitions();

    // From memory: no statement is sent and DefListT stays where it is. None when there is no such
    // definition.
    std::shared_ptr<const ListDefinition> definition(int id);
    std::shared_ptr<const ListDefinition> definitionOfList() {
        return definition(ListaT[u"X_IDefList"].AsInteger());
    }
    void lookForChangedDefinitions() { definitions.lookAtCounter(); } // by other users; once for a list

    // DEFLIST in statements on the firm's database: that of the firm where it keeps its own definitions.
    QString definitionsFromLists();

    // Whatever prints the columns of definitions prepares them anew.
    static void ResetKolSkl();

    using Definitions = std::vector<ListDefinition>;
    const std::shared_ptr<const Definitions> &allDefinitions() { return definitions.get(); } // in their order

private:
    void DefListTBeforeOpen();
    void DefListTAfterOpen();
    void DefListTNewRecord();
    void showItemsFromFirst();
    void definitionsChanged();

    Definitions readDefinitions();
    KeptRows<Definitions> definitions{*DefListT, [this] { return readDefinitions(); }};
};
