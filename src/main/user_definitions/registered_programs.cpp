/*
 * Installs the handlers that compute and show fields of the modules, tools and add-ons tables. The
 * constructor does nothing else; the handlers run later, as rows are calculated, displayed, begun
 * or posted. For a module, stateOf stores a number that showState later turns into text, so both
 * rely on unknownState. Tools and add-ons share one handler that deletes a row after posting if
 * its Nazwa is empty.
 */
#include "main/user_definitions/registered_programs.h"

#include "foundation/main_var.h"
#include "foundation/my_lib_system.h"
#include "platform/system/machine.h"

using namespace Qt::StringLiterals;

namespace {

enum ModuleType { service = 0 }; // Typ of MODULES

constexpr int unknownState = -1;

// A state is asked for only if the row names this computer, in whatever case, has the type service
// and gives a service name. Otherwise the result is -1, which showState shows as N/A.
int stateOf(const TDataSet &module) {
    const QString machine = module[u"Machine"].AsString(), name = module[u"Service"].AsString();
    const bool runsHere = machine.compare(computerName(), Qt::CaseInsensitive) == 0;
    return runsHere && module[u"Typ"].AsInteger() == service && !name.isEmpty()
               ? GetServiceState(machine, name)
               : unknownState;
}

void showState(TField &state, QString &text, bool) {
    static constexpr QStringView names[] = {
        u"SERVICE_STOPPED",          u"SERVICE_START_PENDING", u"SERVICE_STOP_PENDING", u"SERVICE_RUNNING",
        u"SERVICE_CONTINUE_PENDING", u"SERVICE_PAUSE_PENDING", u"SERVICE_PAUSED"}; // from 1
    // States count from 1 and the array from 0: 4 reads names[3], SERVICE_RUNNING. A number
    // outside 1 to 7 is shown as a number.
    const int value = state.AsInteger();
    if (value == unknownState)
        text = u"N/A"_s;
    else if (value >= 1 && value <= int(std::size(names)))
        text = names[value - 1].toString();
    else
        text = state.AsString();
}

bool isAttached(const QString &path) {
    return std::ranges::find(MainVar::mainAddon, path, &MainVar::TAddon::Path) != MainVar::mainAddon.end();
}

// A row that nobody named was begun by mistake.
void deleteWhenNameless(TDataSet &program) {
    if (program[u"Nazwa"].AsString().isEmpty())
        program.Delete();
}

} // namespace

RegisteredPrograms::RegisteredPrograms() {
    ModulesT->OnCalcFields = [](TDataSet &module) { module[u"ServiceState"].SetAsInteger(stateOf(module)); };
    ModulesT[u"ServiceState"].OnGetText = showState;

    ToolsT->OnNewRecord = [](TDataSet &tool) { tool[u"X_IUser"].SetAsInteger(MainVar::mainUserIde); };
    ToolsT->AfterPost = AddonsT->AfterPost = deleteWhenNameless;

    AddonsT->OnCalcFields = [](TDataSet &addon) {
        addon[u"Uruchomiony"].SetAsBoolean(isAttached(addon[u"Path"].AsString()));
    };
    AddonsT[u"Uruchomiony"].OnGetText = [](TField &runs, QString &text, bool) {
        text = runs.AsBoolean() ? u"Działa"_s : QString();
    };
}
