#pragma once

#include "tables/rado_table.h"
#include "tables/table_module.h"

// The components of the main data module by name, and the state that several of its topics share. Every topic
// inherits it virtually.
class MainComponents : public TableModule {
public:
    const ModuleTable UserT = table(u"UserT");
    const ModuleTable FirmT = table(u"FirmT");
    const ModuleTable BankT = table(u"BankT");
    const ModuleTable BankAccT = table(u"BankAccT");
    const ModuleTable UrzSkarbT = table(u"UrzSkarbT");
    const ModuleTable OwnerT = table(u"OwnerT");
    const ModuleTable ZawodT = table(u"ZawodT");
    const ModuleTable OdsetkiT = table(u"OdsetkiT");
    const ModuleTable tblZusy = table(u"tblZusy");
    const ModuleTable tblMSC = table(u"tblMSC");
    const ModuleTable tblGMN = table(u"tblGMN");
    const ModuleTable tblPOW = table(u"tblPOW");
    const ModuleTable tblWOJ = table(u"tblWOJ");
    const ModuleTable UserIniT = table(u"UserIniT");
    const ModuleTable FrcT = table(u"FrcT");
    const ModuleTable LkUrzSkarbT = table(u"LkUrzSkarbT");
    const ModuleTable VersionT = table(u"VersionT");
    const ModuleTable RefT = table(u"RefT");
    const ModuleTable UserLogT = table(u"UserLogT");
    const ModuleTable LkFirmT = table(u"LkFirmT");
    const ModuleTable LabelInitT = table(u"LabelInitT");
    const ModuleTable MenuInitT = table(u"MenuInitT");
    const ModuleTable KodyT = table(u"KodyT");
    const ModuleTable UserFieldsT = table(u"UserFieldsT");
    const ModuleTable DBEditInitT = table(u"DBEditInitT");
    const ModuleTable KrajT = table(u"KrajT");
    const ModuleTable KlasyfikacjaZawodowT = table(u"KlasyfikacjaZawodowT");
    const ModuleTable ImageIniT = table(u"ImageIniT");
    const ModuleTable LkBankT = table(u"LkBankT");
    const ModuleTable VerT = table(u"VerT");
    const ModuleTable MessageT = table(u"MessageT");
    const ModuleTable UserTablesT = table(u"UserTablesT");
    const ModuleTable RightsUserTablesT = table(u"RightsUserTablesT");
    const ModuleTable ToolsT = table(u"ToolsT");
    const ModuleTable HighT = table(u"HighT");
    const ModuleTable MailBookT = table(u"MailBookT");
    const ModuleTable FieldHistT = table(u"FieldHistT");
    const ModuleTable LFRegT = table(u"LFRegT");
    const ModuleTable FiltersT = table(u"FiltersT");
    const ModuleTable UserFuncsT = table(u"UserFuncsT");
    const ModuleTable ControlsT = table(u"ControlsT");
    const ModuleTable UserTriggersT = table(u"UserTriggersT");
    const ModuleTable LangInitT = table(u"LangInitT");
    const ModuleTable LangSetT = table(u"LangSetT");
    const ModuleTable DocLangT = table(u"DocLangT");
    const ModuleTable TempLangInitT = table(u"TempLangInitT");
    const ModuleTable ComboInitT = table(u"ComboInitT");
    const ModuleTable AddonsT = table(u"AddonsT");
    const ModuleTable StoredProcT = table(u"StoredProcT");
    const ModuleTable UserActionsT = table(u"UserActionsT");
    const ModuleTable PozUserActsT = table(u"PozUserActsT");
    const ModuleTable MailBoxT = table(u"MailBoxT");
    const ModuleTable UserExportsT = table(u"UserExportsT");
    const ModuleTable DzieciOwnT = table(u"DzieciOwnT");
    const ModuleTable GroupUserActsT = table(u"GroupUserActsT");
    const ModuleTable HistUserActsT = table(u"HistUserActsT");
    const ModuleTable V_ControlsT = table(u"V_ControlsT");
    const ModuleTable UserColAttrT = table(u"UserColAttrT");
    const ModuleTable LkUserT = table(u"LkUserT");
    const ModuleTable UserPracT = table(u"UserPracT");
    const ModuleTable HelpSearchT = table(u"HelpSearchT");
    const ModuleTable UserMessagesT = table(u"UserMessagesT");
    const ModuleTable GroupsUserMessagesT = table(u"GroupsUserMessagesT");
    const ModuleTable UserInitAllT = table(u"UserInitAllT");
    const ModuleTable DllMessageT = table(u"DllMessageT");
    const ModuleTable HelpSearchTmpT = table(u"HelpSearchTmpT");
    const ModuleTable ModulesT = table(u"ModulesT");
    const ModuleTable PCDFirmT = table(u"PCDFirmT");
    const ModuleTable UserViewsT = table(u"UserViewsT");
    const ModuleTable UserModulesT = table(u"UserModulesT");
    const ModuleTable FieldFtrT = table(u"FieldFtrT");
    const ModuleTable PozFieldFtrT = table(u"PozFieldFtrT");
    const ModuleTable LkZawodT = table(u"LkZawodT");
    const ModuleTable OwnerZusT = table(u"OwnerZusT");

    TDataSource *const FirmS = source(u"FirmS");
    TDataSource *const BankAccS = source(u"BankAccS");
    TDataSource *const OwnerS = source(u"OwnerS");
    TDataSource *const UserTablesS = source(u"UserTablesS");
    TDataSource *const RightsUserTablesS = source(u"RightsUserTablesS");
    TDataSource *const UserActionsS = source(u"UserActionsS");
    TDataSource *const PozUserActsS = source(u"PozUserActsS");
    TDataSource *const DzieciOwnS = source(u"DzieciOwnS");
    TDataSource *const UserMessagesS = source(u"UserMessagesS");
    TDataSource *const GroupsUserMessagesS = source(u"GroupsUserMessagesS");
    TDataSource *const OwnerZusS = source(u"OwnerZusS");

    TADOQuery *const UpdateQ = query(u"UpdateQ");
    TADOQuery *const ProgramIniQ = query(u"ProgramIniQ");
    TADOQuery *const UserQ = query(u"UserQ");
    TADOQuery *const FieldHistQ1 = query(u"FieldHistQ1");
    TADOQuery *const FieldHistQ2 = query(u"FieldHistQ2");
    TADOQuery *const qryCheckIfCon = query(u"qryCheckIfCon");
    const ModuleMemoryTable TempT = memoryTable(u"TempT");
    const ModuleMemoryTable KodyM = memoryTable(u"KodyM");

    // Windows of the host that get the module's messages. PPMainHandle is 0 during bulk work.
    int PMainHandle = 0, PPMainHandle = 0, _PPMainHandle = 0;
    int LastConnectedIde = 0; // the firm whose company database was opened last
    int FirstFreeIde = 0;     // chosen for the user or firm that is being inserted

protected:
    MainComponents();
};
