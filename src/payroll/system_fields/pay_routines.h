#pragma once

#include "payroll/interpreter/compiler.h"
#include "payroll/sums/position_selection.h"
#include "payroll/system_fields/field_lists.h"
#include "personnel/pay_answers/appointment_answers.h"
#include "personnel/pay_answers/civil_answers.h"
#include "platform/dataset/field_index.h"

class RADOTable;
class TField;

// What several system fields and the interpreter ask about the position that is being computed.

// Costs, relief and rate of the tax are set for all employments of the employee together, or for each.
bool hasCommonTaxSettings();
RADOTable &taxSettings(); // the row that holds them
// What such a row held on that day (tax_columns.h).
bool isChosen(WrittenName column, TDateTime day);
int taxChoiceOn(TDateTime day, const TField &column); // which costs, how many reliefs: 1 where it says none
DayRange monthOfPayment(const TSourceData &source);
// The job has ended by then, and with it what he had declared for its tax.
bool isPaidAfterEmployment(const TSourceData &position, TDateTime paid);

// Rodzaj_pracownika of the contract that is in force in the wage period. Of several the average is taken only
// where the firm averages what they say.
enum class OfSeveral { latest, average };
int kindOfEmployee(const TSourceData &source, OfSeveral contracts = OfSeveral::average);

bool hasIncomeOf(const TCompiler &compiler, std::initializer_list<int> kinds); // components; of IncomeKind
double sumOfFields(const TCompiler &compiler, fieldLists::Fields ids);

// A term of the civil contract that the position pays; 0 when the list has none. Its amount can be set, and
// any question may add an instalment, so ask for no more than is needed.
Variant CompUmZlec(const TCompiler &compiler, umzldzOps mode, Money NewKwota = {});
Variant CompUmDzielo(const TCompiler &compiler, umzldzOps mode, Money NewKwota = {});
bool isTermOfEither(const TCompiler &compiler, umzldzOps term);
bool isTermOfAny(const TCompiler &compiler, umzldzOps term, umorOps ofAppointment); // an appointment too

// The list has a field for such pay: leave pay, or also sick pay, or also other taxed benefits.
bool IstniejaPolaPCW(const TCompiler &compiler);
bool IstniejaPolaPZdr(const TCompiler &compiler);
bool IstniejaPolaPOpod(const TCompiler &compiler);

// Flat sums (fieldLists::flatSums) are taxed or not by an option of the field.
bool RyczaltOpodat(const TCompiler &compiler, int i_ryczalt);
double taxedFlatSums(const TCompiler &compiler);
double untaxedFlatSums(const TCompiler &compiler);

bool PodatNieRyczalt(const TCompiler &compiler);   // the scale applies
bool PodatCudzoziemiec(const TCompiler &compiler); // the rules for foreigners apply
void CheckRyczalt(TCompiler &compiler);            // sets Source.PodatRyczalt

// The employee's contributions that lower the tax base.
double deductibleContributions(const TCompiler &compiler);

double PlacaBrutto(const TCompiler &compiler);
double PotrRazem(TCompiler &compiler);
// The deductions without what goes to the employee's own accounts.
double deductionsWithoutTransfers(const TCompiler &compiler);
Money GetNetto(const TCompiler &compiler);

// The hours of a month of the work-card buffer that count for leave pay.
double GetUrlHours(const TSourceData &Source, int i);
