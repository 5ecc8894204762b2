#include "tables/table_data.h"

namespace tables {

// Created by hosts that share firms, users and bank accounts with sibling programs.
constexpr Module synchronisationModule = {
    .name = u"dtmZASync",
    .className = u"TdtmZASync",
    .unit = u"ZASyncData",
    .components =
        {
            {.name = u"tblZASync", .table = u"ZASync", .outwardName = u"ZASYNC"},
            {.name = u"tblZASyncBuf", .table = u"ZASyncBuf", .outwardName = u"ZASYNCBUF"},
            {.name = u"tblZASyncPath", .table = u"ZASyncPath", .outwardName = u"ZASYNCPATH"},
        },
    // Reads and writes the bank accounts of a sibling program; its columns are those of BANKACC.
    .queries = {{.name = u"BankAccT"}},
};
const Registration synchronisationComponents{synchronisationModule};

} // namespace tables
