#include "editions/dadeve10/shell.h"
#include "interface/r_api_employments.h"

dadeve_flag GetZatrIndParams(const dadeve_char *Nazwa) { return shell(RApi::GetZatrIndParams, Nazwa); }

void SetDontValidateZatr(dadeve_flag Value) { shell(RApi::SetDontValidateZatr, Value); }

dadeve_flag UmPracaBeforeInsert(int32_t Kind) { return shell(RApi::UmPracaBeforeInsert, Kind); }

void PrepareUmowa(int32_t TypUmowy) { shell(RApi::PrepareUmowa, TypUmowy); }
