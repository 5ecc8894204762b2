// Makes functions of the rows in exports.inc: an edition defines the rows' words by EXPORT and includes the
// list.

#pragma once

#include "editions/exported_addons.h"
#include "editions/exported_records.h"
#include "editions/host_variant.h"
#include "interface/r_api.h"
#include "interface/r_api_calculator.h"
#include "interface/r_api_cards.h"
#include "interface/r_api_connect.h"
#include "interface/r_api_cursor.h"
#include "interface/r_api_documents.h"
#include "interface/r_api_editing.h"
#include "interface/r_api_employments.h"
#include "interface/r_api_fields.h"
#include "interface/r_api_jobs.h"
#include "interface/r_api_leave.h"
#include "interface/r_api_login.h"
#include "interface/r_api_modules.h"
#include "interface/r_api_pay_lists.h"
#include "interface/r_api_printouts.h"
#include "interface/r_api_recruitment.h"
#include "interface/r_api_schedules.h"
#include "interface/r_api_services.h"
#include "interface/r_api_settings.h"
#include "interface/r_api_tables.h"
#include "interface/r_api_trips.h"
#include "interface/r_api_user_actions.h"

// The public header declares the function too, so a wrong number or type doesn't compile.
#define EXPORT(name, count, function, Text)                                                                  \
    using name##Shell = Shell<function, Text>;                                                               \
    auto name(PARAMETERS_##count(name##Shell))->decltype(name##Shell::call(ARGUMENTS_##count)) {             \
        return name##Shell::call(ARGUMENTS_##count);                                                         \
    }

#define PARAMETERS_0(Shell)
#define PARAMETERS_1(Shell) Shell::Given<0> a
#define PARAMETERS_2(Shell) PARAMETERS_1(Shell), Shell::Given<1> b
#define PARAMETERS_3(Shell) PARAMETERS_2(Shell), Shell::Given<2> c
#define PARAMETERS_4(Shell) PARAMETERS_3(Shell), Shell::Given<3> d
#define PARAMETERS_5(Shell) PARAMETERS_4(Shell), Shell::Given<4> e
#define PARAMETERS_6(Shell) PARAMETERS_5(Shell), Shell::Given<5> f
#define PARAMETERS_7(Shell) PARAMETERS_6(Shell), Shell::Given<6> g
#define PARAMETERS_8(Shell) PARAMETERS_7(Shell), Shell::Given<7> h
#define PARAMETERS_9(Shell) PARAMETERS_8(Shell), Shell::Given<8> i
#define PARAMETERS_10(Shell) PARAMETERS_9(Shell), Shell::Given<9> j
#define PARAMETERS_11(Shell) PARAMETERS_10(Shell), Shell::Given<10> k
#define PARAMETERS_12(Shell) PARAMETERS_11(Shell), Shell::Given<11> l

#define ARGUMENTS_0
#define ARGUMENTS_1 a
#define ARGUMENTS_2 ARGUMENTS_1, b
#define ARGUMENTS_3 ARGUMENTS_2, c
#define ARGUMENTS_4 ARGUMENTS_3, d
#define ARGUMENTS_5 ARGUMENTS_4, e
#define ARGUMENTS_6 ARGUMENTS_5, f
#define ARGUMENTS_7 ARGUMENTS_6, g
#define ARGUMENTS_8 ARGUMENTS_7, h
#define ARGUMENTS_9 ARGUMENTS_8, i
#define ARGUMENTS_10 ARGUMENTS_9, j
#define ARGUMENTS_11 ARGUMENTS_10, k
#define ARGUMENTS_12 ARGUMENTS_11, l
