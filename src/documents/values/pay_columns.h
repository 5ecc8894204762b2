#pragma once

#include <QString>

#include <span>
#include <vector>

// The columns of pay lists in the order in which payslips print them.

struct TKolSkl {
    int idsys = 0; // the number (nr_pola) of a system field; of a component, that of the next field behind it
    int idskl = 0; // a component
    QString nazwa;
    friend bool operator==(const TKolSkl &, const TKolSkl &) = default;
};
using PayColumns = std::vector<TKolSkl>;
inline constexpr size_t mostPayColumns = 1025;

inline PayColumns KolSkl;
// The last column of the first and of the second section of a payslip.
inline constexpr int noSectionEnd = 255;
inline int KolSklSection1End = noSectionEnd, KolSklSection2End = noSectionEnd;

// Both do nothing while the columns are still right: until the current list, a definition or a report
// changes.
void PrepareKolSkl();                   // of all active definitions
void PrepareKolSklLista(int IdDefList); // of one definition

// All fields by their numbers, and each component before the field that follows it in the first definition
// that has it; one that no field follows comes last.
PayColumns mergedColumns(std::span<const PayColumns> definitions);
// Gives the components the number of the next field.
void numberComponents(PayColumns &columns);
// Where the field with the number stands, else noSectionEnd.
int sectionEnd(const PayColumns &columns, int boundary);
