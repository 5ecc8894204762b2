#include "hr/jobs/job_servers.h"

#include "platform/system/finally.h"
#include "tables/description/upkeep.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

JobServers::JobServers() {
    for (RADOTable *servers : {tblServer, _tblServer})
        servers->BeforeOpen = [servers](TDataSet &) { upkeep::addColumns(*servers); };

    _tblServer->OnCalcFields = [this](TDataSet &server) {
        const auto known = std::ranges::find(arrHTB, server[u"X_I"].AsInteger(), &THTB::Ide);
        server[u"STAN"].SetAsBoolean(known != arrHTB.end() && server[u"HTB"].AsDateTime() != known->DT);
    };
    _tblServer[u"STAN"].OnGetText = [](TField &ready, QString &text, bool) {
        text = ready.AsBoolean() ? u"Gotowy"_s : u"Zajęty"_s;
    };
}

void JobServers::UpdateHTB() {
    const TableWalk walk(*tblServer);
    const bool disabled = tblServer->GetDisableEvents();
    const Finally enableAgain([&] { tblServer->SetEnableEvents(disabled); });
    tblServer->Requery(); // the servers raise no counter when they write
    for (tblServer->First(); !tblServer->Eof(); tblServer->Next())
        AddToHTB();
}

void JobServers::AddToHTB() {
    const THTB current{tblServer[u"X_I"].AsInteger(), tblServer[u"HTB"].AsDateTime()};
    const auto known = std::ranges::find(arrHTB, current.Ide, &THTB::Ide);
    if (known == arrHTB.end())
        arrHTB.push_back(current);
    else
        *known = current;
}
