/*
 * Holds the single definition of the globals that the header only declares extern, mainly texts,
 * lists and records. Those given no value here start empty, and code elsewhere reads and writes
 * them directly, with no locking here.
 */
#include "foundation/main_var.h"

#include "foundation/edition.h"

using namespace Qt::StringLiterals;

namespace MainVar {

QString mainSQLServer, mainSQLProvider, mainSQLUser, mainSQLPassword;
QString mainSQLDatabase;
QString mainDatabaseError;
QByteArray mainFieldKey;
QString ServerInfo;
// Month first until something sets another order: 5 March 2024 is written 03.05.2024.
QString SQLDateFormat = u"mm.dd.yyyy"_s, SQLDateTimeFormat = u"mm.dd.yyyy hh:nn:ss"_s;

QString mainUserName, mainUserFirstLastName, mainUserRightsName;
QString mainUserSuperiorList = u"-1"_s;
QString mainConnectionId;
QString mainFirmName, mainFirmIdSection;
QString mainAppUrl;

QString mainLastError, mainLastInfo;
// Unset and empty differ: unset means that nothing is collected, while an empty list is ready for
// its first report.
std::optional<QStringList> ServerErrors;
QString mainService;
TErrorRec mainError;
TWarningRec mainWarning;
TInfoRec mainInfo;
TConfirmRec mainConfirm;
TDetailErrorRec mainDetailError;
TProgresRec mainProgres;
QString ProgresCaption;
QString SplashText;
QString mainLogRep;

QString mainEmail, mainEmailDW, mainEmailUDW;
QString mainTytul, mainTresc, mainAttachment;
QString mainKomunikat;

QString mainDLLName;
QString mainExeFile;
QString mainApplicationExeName, mainProgramName, mainProgramVer;
QString mainApplicationDataDir, mainMainDirectory, mainTempDirectory, mainExportDirectory,
    mainBackupDirectory;
QString mainServerArchDir, mainLocalArchDir;
QString mainMainIni, mainPrtFile;
QString mainHTTPAddr;

QString mainTranslateAddr, mainTranslateKey;

// Holds its own copy of the name, so a later change of the edition does not reach it by itself.
QString mainFontName = edition().fontName.toString(); // which may be set before or after this runs
QString mainCName;
QString mainStyleName = u"Windows"_s;
std::array<QString, 5> HColor = {u"#ffffff"_s, u"#ececec"_s, u"#dcdcdc"_s, u"#bcbcbc"_s, u"#000000"_s};
QString mainHBkDarkCell, mainHBkNormalCell, mainHBkLightCell, mainHBkTable;
QString bgWhite, bgLight, bgNormal, bgDark, bgBlack, bgLine, bgLineBlack;
// The spaces at both ends let it be pasted between other attributes of a tag.
QString _bgBlack = u" bgcolor=\"#000000\" "_s;

QString mainRCDir, mainRCIP;

QString mainAddonPrefix;
std::vector<TAddon> mainAddon;
QStringList mainUserFields;
QStringList mainFdRightsTables;
std::vector<TDecodeFields> arrDecodeFields;
std::vector<TFL> FLBin, FLDaneX;

} // namespace MainVar
