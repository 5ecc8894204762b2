#include "benefits/benefit_base/base_codes.h"

#include "payroll/pay_component_module.h"

BaseCodes GetWPC() {
    BaseCodes codes;
    const auto note = [](auto &flags, int code) {
        if (code > 0 && size_t(code) < flags.size())
            flags.set(size_t(code));
    };
    for (const ComponentDefinition &component : MmDM->components()) {
        note(codes.WPC, component.Kod_WPC);
        note(codes.Z3, component.Kod_Z3);
        if (component.Kod_WPC == BaseShare::periodicIfGranted &&
            component.Kod_POB == ValueSource::periodicComponents)
            codes.SklOkr.push_back(component.X_I);
    }
    return codes;
}
