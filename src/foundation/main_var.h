#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <QByteArray>
#include <QString>
#include <QStringList>

#include <array>
#include <functional>
#include <optional>
#include <vector>

class TADOConnection;
class TADOQuery;
class TField;

// The state that every part of the library shares: one copy for each process, read and written directly by
// the thread that calls the library. A global without a value starts as 0, false, empty or null.
//
// A new global: a number or flag gets its value here; a text or list also needs a line in main_var.cpp, so
// that its destructor is not compiled into every source file. Switches read from the settings: see
// option_switches.cpp.
namespace MainVar {

struct TErrorRec {
    QString Msg;
    bool CreateLog = false; // also write the message to the log
    QString Caption;
};

struct TWarningRec {
    QString Msg;
    QString Title;
};

struct TInfoRec {
    QString Msg;
    QString Title;
    bool ForceInfo = false; // show it even where information is suppressed
};

struct TConfirmRec {
    QString Msg;
    quint16 Buttons = 0;
    bool ForceConfirm = false;
};

struct TDetailErrorRec {
    QString __Msg;
    QString __DetailMsg;
    bool __Wrn = false; // show it as a warning
};

struct TProgresRec {
    int Min = 0;
    int Total = 0;
    QString FormCaption;
    QString Text;
    int BreakMode = 0; // prgOps (progress.h)
    bool Simple = false;
};

struct TAddon {
    QString Path;
    QString Exe;
    int Handle = 0; // process or window of the running add-on
};

struct TDecodeFields {
    QString FieldName;
    QString TableName;
    std::function<void(TField &Sender, QString &Text, bool DisplayText)> GetText; // shows the decoded value
};

// The declared length of one text column.
struct TFL {
    static constexpr int nameLength = 35; // longer names are cut to this

    QString FieldName;
    int FieldLength = 0;
    QString TableName;
    quint8 Typ = 0; // the server's type code
};

// One month of a person's insurance data.
struct TDaneMiesiaca {
    quint8 Miesiac = 0;
    Money Suma;
    bool PozaUmowa = false;
    quint8 LiczbaUbezpieczen = 0;
    QStringList Skladki;
    bool Zasilki = false;
    QString KTU;
};

// One line of a payslip.
struct temp_list {
    int idsys = 0;
    int idskl = 0;
    QString nazwa;
    double wartosc = 0;
    double wartosc_z = 0;
    bool druk_z = false;
    QString nazwa_z;
    int prec = 0;
    bool BoldPrint = false;
};

// One line of a payslip's time section.
struct temp_godz {
    QString nazwa;
    double ilosc = 0;
    int mode = 0;
};

// Databases

inline TADOConnection *mainBinConnection = nullptr;   // the common database; owned by the main data module
inline TADOConnection *mainDaneXConnection = nullptr; // the current company's database; owned likewise
// Prepared look-ups on the common connection, opened once and only given new parameters: refresh counters,
// table versions, tables whose changes are logged, highlighted rows, code lists.
inline TADOQuery *mainLQR = nullptr, *mainLQV = nullptr, *mainLQW = nullptr;
inline TADOQuery *mainLQH = nullptr, *mainLQC = nullptr;

inline int mainDatabaseKind = 0; // 1 SQL Server, 2 DB2, 3 Oracle
inline bool NoCreate = false;    // no table component may change the structure of a database
inline bool ForceCreate = false; // structure upkeep also where a table would skip it
inline bool mainSQLNTLog = false;
inline bool mainSQLEncrypt = false;
inline int mainSQLPacketSize = 0;
inline int mainSQLAutoClose = 0;
inline int mainDaneXCount = 0; // companies, the rows of FIRM
inline int BinTransCount = 0, DaneXTransCount = 0;
// The common tables failed their check: steps that need a user are skipped.
inline bool mainErrorInBinTables = false;
inline bool mainBinDenySelect = false, mainDaneXDenySelect = false; // some SELECT is denied to this login
inline bool mainFieldEncryption = false;                            // the databases keep coded columns
extern QByteArray mainFieldKey;        // key of the coded columns, empty while none is in force; never stored
inline bool mainRightsInDaneX = false; // rights are kept in the company's database
extern QString mainSQLServer, mainSQLProvider, mainSQLUser, mainSQLPassword;
extern QString mainSQLDatabase;                  // prefix: "_bin" or "_dane_" and the company's number follow
extern QString mainDatabaseError;                // why the last connection failed
extern QString ServerInfo;                       // the server's version text
extern QString SQLDateFormat, SQLDateTimeFormat; // dates inside SQL text; follow the server's date order

// Session: user and company

inline int mainUserIde = 0; // X_I in USERS, 0 for nobody
inline int mainUserRights = 0;
inline bool mainUserRightsTranslation = false; // the user may edit translations
inline int mainUserMask = 0;                   // the user's bit in X_P
inline int mainUserMaskEx = 0;                 // not 0: selections are kept in HIGHLIGHTS instead of X_P
inline bool mainUserDBLog = false;             // changes made through list windows are logged
inline bool mainUserCommLog = false;           // reports are collected in the progress window
inline int mainSessionNum = 0;
inline int mainFirmaIde = 0;
inline int mainUserWWWIde = 0;    // the web user on whose behalf the library acts
inline bool _FreeWWWUser = false; // the library acts for a web user
inline int mainPcdIde = 0;        // the current employer, 0 for the main one
inline bool mainPcdMainFirm = false;
inline int mainPozUserActionIde = 0; // the workflow step at work
inline bool mainLDAP = false;
inline bool AutoLogOff = false; // finalising logs the user off
extern QString mainUserName, mainUserFirstLastName;
extern QString mainUserRightsName;
extern QString mainUserSuperiorList; // X_I of the employees below the user, with commas; "-1" for none
extern QString mainConnectionId;
extern QString mainFirmName;
extern QString mainFirmIdSection; // settings section of the current company
extern QString mainAppUrl;        // the web application that action links point to

// Messages

extern QString mainLastError, mainLastInfo;
extern std::optional<QStringList> ServerErrors; // set while reports are collected instead of shown
extern QString mainService; // not empty under a service host: reports are logged, not shown
extern TErrorRec mainError;
extern TWarningRec mainWarning;
extern TInfoRec mainInfo;
extern TConfirmRec mainConfirm;
extern TDetailErrorRec mainDetailError;
extern TProgresRec mainProgres;
extern QString ProgresCaption;
extern QString SplashText;
extern QString mainLogRep;
inline bool mainErrReport = false;
inline int SplashFormHandle = 0, MainFormHandle = 0;
inline int LastShowHandle = 0, mainActiveHandle = 0, mainBrowserHandle = 0;

// The mail being prepared

extern QString mainEmail, mainEmailDW, mainEmailUDW; // to, copy, blind copy
extern QString mainTytul, mainTresc, mainAttachment;
extern QString mainKomunikat; // told to the user once a workflow mail went out
inline bool mainMailHTML = true, mainMailAttachPlain = true;

// Program, folders, dates

inline bool mainDLL = false; // library mode: no windows, messages become the last error and information
inline bool ApiInitializeState = false; // between initialising and finalising
inline bool ApiActive = false; // the data modules exist: exported functions turn failures into results
extern QString mainDLLName;
extern QString mainExeFile; // its part before the first "." names the program
extern QString mainApplicationExeName, mainProgramName, mainProgramVer;
extern QString mainApplicationDataDir, mainMainDirectory, mainTempDirectory;
extern QString mainExportDirectory, mainBackupDirectory;
extern QString mainServerArchDir, mainLocalArchDir;
extern QString mainMainIni, mainPrtFile;
extern QString mainHTTPAddr;
inline bool mainAzure = false; // data live in the user's application data folders
inline TDateTime mainCurDate = 0, mainBeginDate = 0, mainEndDate = 0;
inline int mainCurYear = 0, mainActYear = 0, mainActMonth = 0, mainActDay = 0;
inline int mainCompilerIUmowa = 0; // the contract whose pay is being computed
inline char16_t HourSeparator = 0;
inline bool mainDiagnostics = false, mainDebug = false;
inline bool mainSwitch_ReadOnly_IsOn = false;

// Language

inline quint8 mainLanguageIde = 0; // 0 Polish, 1 English, 2 German, 3 French, 4 Russian, 5 Czech
inline bool mainAutoTranslate = false;
extern QString mainTranslateAddr, mainTranslateKey; // the translation service and the subscription for it

// Look and remote view

extern QString mainFontName;
inline double mainMagnifier = 1.0;
inline int mainPixelsPerInch = 96; // of the screen; 96 is unscaled
inline int mainScreenWidth = 0;    // in pixels; 0 without a screen
inline int mainFormColor = 0;
inline bool mainDefInterface = false;
extern QString mainCName, mainStyleName;
extern std::array<QString, 5> HColor;
// Shades of HTML reports, and the same as attributes (" bgcolor=... ").
extern QString mainHBkDarkCell, mainHBkNormalCell, mainHBkLightCell, mainHBkTable;
extern QString bgWhite, bgLight, bgNormal, bgDark, bgBlack, bgLine, bgLineBlack;
extern QString _bgBlack;

inline bool mainRC = false; // forms publish their images and state to the host
inline bool mainRCBuf = false, mainRCTerminated = false, mainRCHint = false, mainRCMouseOver = false;
inline int mainCompress = 0;
inline int mainBtsPerPixel = 0;
extern QString mainRCDir, mainRCIP;

// Add-ons, user fields, coded fields, caches

extern QString mainAddonPrefix;
extern std::vector<TAddon> mainAddon;
extern QStringList mainUserFields; // outward names of the tables that have user fields, as stored
inline int mainUserFieldsCount = 0;
extern QStringList mainFdRightsTables; // the same, in capitals, of those with rights on single columns
extern std::vector<TDecodeFields> arrDecodeFields;
inline int DecodeFieldsCount = 0;
extern std::vector<TFL> FLBin, FLDaneX;
inline int FLBinCount = 0, FLDaneXCount = 0;
inline bool mainFastNavig = false, mainFastLookup = false, mainUserPrintParams = false;
inline bool NoAdvancedFields = false;
inline bool GenKolSklCreated = false, ListaKolSklCreated = false, ZbiorowkaKolSklCreated = false;
inline bool WynagrKolSklCreated = false, ZestKosztKolSklCreated = false;
inline int mainOpenSize = 0;
inline quint32 mainOpenStart = 0;

// Rules of computations that no setting changes

inline bool ExcelCompat = false;
inline int mainPrzelewNazwaMaxLength = 0;
inline int mainPrzelewNrRachOdbMaxLength = 0, mainPrzelewNrRachZlecMaxLength = 0;
inline bool mainExDzial_F = false; // fixes mainExDzial: its setting is not read

// Switches read from the settings: keys and usual values stand in option_switches.cpp

inline bool mainReadCaching = false, mainFuncCaching = false, mainKPCaching = false;
inline bool UseStoredProc = false;
inline bool mainAlwaysRefresh = false; // refresh counters are checked even where the caller did not ask

inline bool mainHistory = false, mainGroupOnly = false, mainRapHist = false, mainZlecHist = false;

inline bool mainAveCounting = false;
inline bool mainFillUrlop = false;
inline bool mainUmZlecDz = false;
inline bool mainPlacagodzBezNadg = false;
inline bool mainMinKrajBezKasy = false;
inline bool mainUrlZmAng = false;
inline bool mainSklZmAng = false;
inline bool mainUrlEkwWypl = false;
inline bool mainKontrWyposaz = false;
inline bool mainChorGodz = true;
inline bool mainEkwiwGodz = true;
inline bool mainBezUlgiPoZwolnieniu = false;
inline bool mainObnKosztPoZwolnieniu = false;
inline bool mainSrKartUrl = false;
inline bool mainAngWgUrl = false;
inline bool mainBezNieobChor = false;
inline bool mainPartKoszt = false;
inline bool mainNoKCOgr = false;
inline bool mainCountKarty = false;
inline bool mainDontCountKZ = false;
inline bool mainKomorWypl = false;
inline bool mainNoUmorgList = false;
inline bool mainEkwiwAllGp = false;
inline bool mainPropMinKraj = false;
inline bool mainAutoNadgMinus = false;
inline bool mainOdbruttDataWypl = false;
inline bool mainAutoIdent = false;
inline bool mainOgrKasaChorBezZUS = false;
inline bool mainUjmPodstOpodat = false;
inline bool mainDietyOddelWypl = false;
inline bool mainObnChorNN = false;
inline bool mainUsunStalyUrlop = false;
inline bool mainCheckZmEtat = false;
inline bool mainKorektGrosz = false;
inline bool mainUwzglednijWnioski = false;
inline bool mainZerujChor = false;
inline bool mainUlga26Prog = false;
inline bool mainKoszty50_26 = false;
inline bool mainWynCzasChorDM = false;
inline bool mainPPKRodzOpod = false;
inline bool mainPomnChorAngaz = false;
inline bool mainJBC = false; // the tax is compared with the rules of 2021
inline bool mainUrlNoZero = false;
inline bool mainUrlNoZeroNoStudent = false;
inline bool mainNewCountOkres = false;
inline bool mainShowAktStaz = false;
inline bool mainPonadLimit = false;
inline bool mainRozdzielOkresy = false;
inline bool mainExDzial = false; // branches, departments, teams and units are in use
inline bool mainVacat = false;
inline bool mainProjektywKosztach = false;
inline bool mainPracodawcy = false;
inline bool mainPracAsFirm = false; // employers are treated as firms of their own

// Months before the wage month over which components are averaged.
inline int mainOdWX = 0, mainDoWX = 0, mainOdEX = 0, mainDoEX = 0;
// Period and divisor that a company may fix for the pay functions gfer (NSF) and gwkc (NSW).
inline bool mainNSFOn = false, mainNSWOn = false;
inline int mainNSFMcOd = 9, mainNSFRokOd = 2002, mainNSFMcDo = 1, mainNSFRokDo = 2003, mainNSFPrzez = 150;
inline int mainNSWMcOd = 8, mainNSWRokOd = 2002, mainNSWMcDo = 5, mainNSWRokDo = 2003, mainNSWPrzez = 270;
inline bool mainStLocal = false;      // seniority rates are kept for each company
inline bool mainPodliczGlobal = true; // what a new employee's tax deductions start with in PODLICZ.GLOBAL

} // namespace MainVar
