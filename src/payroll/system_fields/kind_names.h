#pragma once

#include <QString>

#include <array>

// Each kind of deduction, lump sum and savings deposit is paid through a system field, and takes from it its
// name and whether it is in use. Filled by CreateObjects.
inline std::array<QString, 19> rodzaj_potr;
inline std::array<bool, 19> potr_aktywne;
inline std::array<QString, 8> rodz_ry;
inline std::array<bool, 8> ry_aktywny;
inline std::array<QString, 3> r_wklad;

void noteKindOfField(int id, const QString &name, bool inUse); // nothing for a field that pays no such kind
