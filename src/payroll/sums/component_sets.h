#pragma once

#include "payroll/components/component_definition.h"
#include "payroll/pay_list_components.h"
#include "payroll/sums/component_condition.h"

#include <algorithm>
#include <vector>

// The sets of components to which a sum may be limited.
class ComponentSets : public virtual PayListComponents {
public:
    // Those that the employment's contracts, or its data for calculations, give an amount. The personnel
    // module fills it whenever it sums them.
    std::vector<int> SklPrzyzn;
    bool PrzyznMode = false; // only these count
    bool CheckPrzyzn(int n) const { return !PrzyznMode || pzlstIsInCurrentListaSkl(SklPrzyzn, n); }

    // The columns of the current list, and the components of the engagement whose days count.
    void pzlstPrepareCurrentListaSkl(std::vector<int> &CurrentListaSkl) const;
    void pzlstPrepareCurrentListaSklAngaz(std::vector<int> &CurrentListaSkl) const;
    static bool pzlstIsInCurrentListaSkl(const std::vector<int> &CurrentListaSkl, int ISkladnik) {
        return std::ranges::find(CurrentListaSkl, ISkladnik) != CurrentListaSkl.end();
    }

    // The component has that code, and is granted where only such count.
    bool pzlstSkladnikSpelniaWarunek(const ComponentDefinition &component,
                                     const ComponentCondition &condition) const {
        return CheckPrzyzn(component.X_I) && condition.isMetBy(component);
    }
};
