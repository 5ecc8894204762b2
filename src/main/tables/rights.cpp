#include "tables/description/table_data.h"

namespace tables {

constexpr Table rightsGroups = {
    .name = u"RIGHTS",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I", .type = Type::integer},
            {.name = u"NAZWA", .size = 30, .required = true, .label = u"Nazwa"},
            {.name = u"DFN, NAD", .type = Type::boolean},
            {.name = u"KAD, PLA", .type = Type::smallint},
            {.name = u"GO_PR", .type = Type::boolean},
            {.name = u"GO_PR_OD, GO_PR_DO", .type = Type::integer},
            {.name = u"GO_PR_FILTR", .type = Type::boolean},
            {.name = u"GO_PR_FILTR_POZ", .type = Type::integer, .defaultValue = u"1"},
            {.name = u"GO_LS", .type = Type::boolean},
            {.name = u"GO_LS_OD, GO_LS_DO", .type = Type::integer},
            {.name = u"GO_PZ, GO_FI", .type = Type::boolean},
            {.name = u"GO_PR_ODOD, GO_PR_ODDO, GO_PR_ZEOD, GO_PR_ZEDO", .type = Type::integer},
            {.name = u"GO_RE", .type = Type::boolean, .defaultValue = u"1"},
            {.name = u"DP_DP, DP_DPP, DP_AD, DP_RB, DP_CR, DP_WY, DP_OB, DP_BL", .type = Type::boolean},
            {.name = u"DP_KB, DP_NP, DP_UB, DP_SP, DP_HZ, DP_SZ, DP_OC, DP_TP", .type = Type::boolean},
            {.name = u"DP_KM", .type = Type::boolean},
            {.name = u"DP_RD", .type = Type::boolean, .defaultValue = u"1"},
            {.name = u"ZA_US, ZA_RZ, ZA_AZ, ZA_AZUM, ZA_AZST, ZA_AZDN, ZA_AZSO", .type = Type::boolean},
            {.name = u"ZA_AZPO, ZA_AZZU, ZA_AZPZ, ZA_AZIN, ZA_PK, ZA_KN, ZA_ZD", .type = Type::boolean},
            {.name = u"ZA_EZ, ZA_PP, RP_BO, RP_UP, RP_UZ, RP_UD, RP_UO, RP_RK", .type = Type::boolean},
            {.name = u"RP_MK, RP_KU, RP_KZ, RP_NB, RP_EK, RP_EW, RP_EP, RP_EA", .type = Type::boolean},
            {.name = u"RP_RE, RP_WP, RP_UPW, RP_UPM, RP_KZW, RP_DE, RP_PZD", .type = Type::boolean},
            {.name = u"RP_ZF, RP_UPA, RP_WSP, BI_DZ, BI_KA, BI_RE, BI_RO, BI_ZL", .type = Type::boolean},
            {.name = u"BI_US, BI_BA, BI_OP, BI_ZA, BI_OZ, BI_ST, BI_SK, BI_RZ", .type = Type::boolean},
            {.name = u"BI_SW, BI_TD, BI_GP, BI_SS, BI_KW, BI_KD, BI_RU, BI_SZ", .type = Type::boolean},
            {.name = u"BI_RS, BI_KWL, BI_RSS, BI_MG, BI_CW, BI_RD, BI_RSZ", .type = Type::boolean},
            {.name = u"BI_RKU, BI_ZD, BI_RP, BI_PP, BI_ROD, BI_SO, ZS_KW, ZS_ZA", .type = Type::boolean},
            {.name = u"ZS_KA, ZS_LP, ZS_RP, ZS_ZS, ZS_ZB, ZS_PP, ZS_ZK, ZS_RZ", .type = Type::boolean},
            {.name = u"ZS_MP, ZS_ZL, ZS_IZ, ZS_KP, ZS_KU, ZS_KZ, ZS_PO, ZS_OK", .type = Type::boolean},
            {.name = u"ZS_WY, ZS_NB, ZS_AK, ZS_AP, ZS_GU, ZS_ZKE, ZS_DE, ZS_SQ", .type = Type::boolean},
            {.name = u"ZS_SZE, ZS_SZ, ZS_R7, ZS_UM, ZS_WZ, ZS_ZDA, ZS_WKL", .type = Type::boolean},
            {.name = u"ZS_SOC, ZS_DW, ZS_PPK, ZS_TE, ZS_AU, ZS_ST, ZS_AL, ZS_EPC", .type = Type::boolean},
            {.name = u"DF_DE, DF_ZK, DF_RP, DF_SQ, DF_SA, NA_PS, NA_PZ, NA_PN", .type = Type::boolean},
            {.name = u"NA_MD, NA_WL, NA_AR, NA_EI, NA_NA, NA_GU, NA_ZM, NA_UZ", .type = Type::boolean},
            {.name = u"NA_ZA, NA_DZ, NA_KP, NA_DS", .type = Type::boolean},
            {.name = u"NA_ZS", .type = Type::boolean, .defaultValue = u"1"},
            {.name = u"NA_ZUDParams", .type = Type::boolean},
            {.name = u"DOK", .type = Type::bytes, .size = 1000},
            {.name = u"ZAfk, ZAfaktury, Dididiz", .type = Type::boolean},
            {.name = u"NA_LO", .type = Type::boolean, .defaultValue = u"1"},
            {.name = u"NA_UD, NA_TR", .type = Type::boolean},
            {.name = u"Tag", .type = Type::integer, .defaultValue = u"0"},
        },
};

constexpr Table rightsToTables = {
    .name = u"TBRIGHTS",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I", .type = Type::identity, .readOnly = true},
            {.name = u"X_I_WZOR", .type = Type::integer},
            {.name = u"TABLENAME", .size = 50, .label = u"Nazwa tabeli"},
            {.name = u"F6, F7, F8, F6A, F8A", .type = Type::boolean},
            {.name = u"FILTR", .size = 4096, .label = u"Filtr"},
            {.name = u"F", .type = Type::smallint},
            {.name = u"W", .type = Type::boolean},
            {.name = u"Z", .type = Type::boolean, .defaultValue = u"1"},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_WZOR"},
                {.name = u"IX_2", .columns = u"X_I_WZOR;TABLENAME"}},
};

constexpr Table rightsToColumns = {
    .name = u"FDRIGHTS",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I_TABLE", .type = Type::integer},
            {.name = u"FIELDNAME", .size = 60},
            {.name = u"KIND",
             .type = Type::smallint,
             .codes = {u"Odczyt/Zapis", u"Tylko do odczytu", u"Ukryte"}},
        },
    .indexes = {{.name = u"IX_X_I_TABLE", .columns = u"X_I_TABLE"}},
};

const Registration rightsTables{rightsGroups, rightsToTables, rightsToColumns};

} // namespace tables
