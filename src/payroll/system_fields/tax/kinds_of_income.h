#pragma once

class TCompiler;

// By which rules the income of a position is taxed.

bool paysMandate(const TCompiler &compiler);
// Pay from mandates, specific works, appointments and other sources than employment.
bool hasContractIncome(const TCompiler &compiler);
// Such income is taxed at a flat rate, unless the firm or the employee wants the scale for it too. That gives
// a contractor his relief, which the rules of 2021 did not know: so his health insurance isn't limited by it.
bool isScaleWantedForContracts(const TCompiler &compiler);
// The position's tax base counts into the brackets of the year.
bool countsIntoBrackets(const TCompiler &compiler);
// ... and is taxed by them: a list with TPodatekRyczalt has a flat rate all the same.
bool isTaxedByBrackets(const TCompiler &compiler);

// Else the position only takes back what was paid: its base and its tax may be below 0.
bool hasIncomeOrCosts(const TCompiler &compiler);

bool isAuthorsMandate(const TCompiler &compiler);
bool isManagersMandate(const TCompiler &compiler);
void markKindOfContract(TCompiler &compiler); // PrawaAutor and KontrMen of Source, which the position stores
