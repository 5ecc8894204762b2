#pragma once

#include <algorithm>
#include <vector>

// The sets of components to which a sum may be limited.
class ComponentSets {
public:
    // Those that the employment's contracts, or its data for calculations, give an amount. The personnel
    // module fills it whenever it sums them.
    std::vector<int> SklPrzyzn;
    bool PrzyznMode = false; // only these count
    bool CheckPrzyzn(int n) const { return !PrzyznMode || pzlstIsInCurrentListaSkl(SklPrzyzn, n); }

    // Not built yet: the components of the list being computed.
    void pzlstPrepareCurrentListaSkl(std::vector<int> &CurrentListaSkl) { CurrentListaSkl.clear(); }
    static bool pzlstIsInCurrentListaSkl(const std::vector<int> &CurrentListaSkl, int ISkladnik) {
        return std::ranges::find(CurrentListaSkl, ISkladnik) != CurrentListaSkl.end();
    }
};
