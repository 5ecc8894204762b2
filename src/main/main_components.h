#pragma once

#include "tables/rado_table.h"
#include "tables/table_module.h"

// The components of the main data module by name, and the state that several of its topics share. Every topic
// inherits it virtually.
class MainComponents : public TableModule {
public:
    RADOTable *const UserT = table(u"UserT");
    RADOTable *const FirmT = table(u"FirmT");
    RADOTable *const BankT = table(u"BankT");
    RADOTable *const BankAccT = table(u"BankAccT");
    RADOTable *const UrzSkarbT = table(u"UrzSkarbT");
    RADOTable *const OwnerT = table(u"OwnerT");
    RADOTable *const ZawodT = table(u"ZawodT");
    RADOTable *const OdsetkiT = table(u"OdsetkiT");
    RADOTable *const tblZusy = table(u"tblZusy");
    RADOTable *const tblMSC = table(u"tblMSC");
    RADOTable *const tblGMN = table(u"tblGMN");
    RADOTable *const tblPOW = table(u"tblPOW");
    RADOTable *const tblWOJ = table(u"tblWOJ");
    RADOTable *const UserIniT = table(u"UserIniT");
    RADOTable *const FrcT = table(u"FrcT");
    RADOTable *const LkUrzSkarbT = table(u"LkUrzSkarbT");
    RADOTable *const VersionT = table(u"VersionT");
    RADOTable *const RefT = table(u"RefT");
    RADOTable *const UserLogT = table(u"UserLogT");
    RADOTable *const LkFirmT = table(u"LkFirmT");
    RADOTable *const LabelInitT = table(u"LabelInitT");
    RADOTable *const MenuInitT = table(u"MenuInitT");
    RADOTable *const KodyT = table(u"KodyT");
    RADOTable *const UserFieldsT = table(u"UserFieldsT");
    RADOTable *const DBEditInitT = table(u"DBEditInitT");
    RADOTable *const KrajT = table(u"KrajT");
    RADOTable *const KlasyfikacjaZawodowT = table(u"KlasyfikacjaZawodowT");
    RADOTable *const ImageIniT = table(u"ImageIniT");
    RADOTable *const LkBankT = table(u"LkBankT");
    RADOTable *const VerT = table(u"VerT");
    RADOTable *const MessageT = table(u"MessageT");
    RADOTable *const UserTablesT = table(u"UserTablesT");
    RADOTable *const RightsUserTablesT = table(u"RightsUserTablesT");
    RADOTable *const ToolsT = table(u"ToolsT");
    RADOTable *const HighT = table(u"HighT");
    RADOTable *const MailBookT = table(u"MailBookT");
    RADOTable *const FieldHistT = table(u"FieldHistT");
    RADOTable *const LFRegT = table(u"LFRegT");
    RADOTable *const FiltersT = table(u"FiltersT");
    RADOTable *const UserFuncsT = table(u"UserFuncsT");
    RADOTable *const ControlsT = table(u"ControlsT");
    RADOTable *const UserTriggersT = table(u"UserTriggersT");
    RADOTable *const LangInitT = table(u"LangInitT");
    RADOTable *const LangSetT = table(u"LangSetT");
    RADOTable *const DocLangT = table(u"DocLangT");
    RADOTable *const TempLangInitT = table(u"TempLangInitT");
    RADOTable *const ComboInitT = table(u"ComboInitT");
    RADOTable *const AddonsT = table(u"AddonsT");
    RADOTable *const StoredProcT = table(u"StoredProcT");
    RADOTable *const UserActionsT = table(u"UserActionsT");
    RADOTable *const PozUserActsT = table(u"PozUserActsT");
    RADOTable *const MailBoxT = table(u"MailBoxT");
    RADOTable *const UserExportsT = table(u"UserExportsT");
    RADOTable *const DzieciOwnT = table(u"DzieciOwnT");
    RADOTable *const GroupUserActsT = table(u"GroupUserActsT");
    RADOTable *const HistUserActsT = table(u"HistUserActsT");
    RADOTable *const V_ControlsT = table(u"V_ControlsT");
    RADOTable *const UserColAttrT = table(u"UserColAttrT");
    RADOTable *const LkUserT = table(u"LkUserT");
    RADOTable *const UserPracT = table(u"UserPracT");
    RADOTable *const HelpSearchT = table(u"HelpSearchT");
    RADOTable *const UserMessagesT = table(u"UserMessagesT");
    RADOTable *const GroupsUserMessagesT = table(u"GroupsUserMessagesT");
    RADOTable *const UserInitAllT = table(u"UserInitAllT");
    RADOTable *const DllMessageT = table(u"DllMessageT");
    RADOTable *const HelpSearchTmpT = table(u"HelpSearchTmpT");
    RADOTable *const ModulesT = table(u"ModulesT");
    RADOTable *const PCDFirmT = table(u"PCDFirmT");
    RADOTable *const UserViewsT = table(u"UserViewsT");
    RADOTable *const UserModulesT = table(u"UserModulesT");
    RADOTable *const FieldFtrT = table(u"FieldFtrT");
    RADOTable *const PozFieldFtrT = table(u"PozFieldFtrT");
    RADOTable *const LkZawodT = table(u"LkZawodT");
    RADOTable *const OwnerZusT = table(u"OwnerZusT");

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
    TRxMemoryData *const TempT = memoryTable(u"TempT");
    TRxMemoryData *const KodyM = memoryTable(u"KodyM");

    // Windows of the host that get the module's messages. PPMainHandle is 0 during bulk work.
    int PMainHandle = 0, PPMainHandle = 0, _PPMainHandle = 0;
    int LastConnectedIde = 0; // the firm whose company database was opened last
    int FirstFreeIde = 0;     // chosen for the user or firm that is being inserted

protected:
    MainComponents() : TableModule(u"DM") {}
};
