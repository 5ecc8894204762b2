#include "payroll/interpreter/position_slots.h"

#include "payroll/components/component_definition.h"

SlotCodes SlotCodes::of(const ComponentDefinition &component) {
    return {.WRW = component.Kod_WRW,
            .WPN = component.Kod_WPN,
            .WPU = component.Kod_WPU,
            .WPC = component.Kod_WPC,
            .WPO = component.Kod_WPO,
            .WPZ = component.Kod_WPZ,
            .WRP = component.Kod_WRP,
            .WRD = component.Kod_WRD,
            .POB = component.Kod_POB,
            .WPE = component.Kod_WPE,
            .GPL = component.Kod_GPL,
            .SYS = component.Link_SYS,
            .RSK = component.Kod_RSK,
            .PR = component.Kod_PR,
            .P8C = component.Kod_P8C,
            .WDW = component.Kod_WDW,
            .RW = component.Kod_RW,
            ._26 = component.Kod_26,
            .POC = component.Kod_POC,
            .KOR2 = component.Kod_KOR2};
}
