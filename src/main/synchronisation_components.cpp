#include "main/synchronisation_components.h"

#include "tables/description/table_data.h"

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
};
const Registration synchronisationComponents{synchronisationModule};

} // namespace tables

SynchronisationComponents::SynchronisationComponents() : TableModule(u"dtmZASync") {
    for (const QStringView name : {u"tblZASync", u"tblZASyncBuf", u"tblZASyncPath"})
        table(name)->BeforeOpen = [place = table(name)](TDataSet &) { place->CreateTable(false); };
}
