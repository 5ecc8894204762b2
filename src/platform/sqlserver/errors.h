#pragma once

#include <QString>
#include <QStringList>

namespace sqlserver {

// The server's messages by their numbers. New message: a line here and its text in errors.cpp.
enum class Error {
    SyntaxNear = 102,
    UnclosedQuote = 105,
    NameTooLong = 103,
    BatchMustBeginWith = 111,
    CommentNotClosed = 113,
    TooManyPrefixes = 117,
    BreakOutsideLoop = 135,
    ContinueOutsideLoop = 136,
    AssignAndReturn = 141,
    KeywordNear = 156,
    FloatTooBig = 168,
    ReturnValueHere = 178,
    NestedTooDeeply = 191,
    UnknownHint = 321,
    SideEffectInFunction = 443,
    RowsFromFunction = 444,
    FunctionMustReturn = 455,
    NumberTooBig = 1007,
    OrderByInSubquery = 1033,
    NotACondition = 4145,
    GroupByExpression = 164,
    NotSupported = 40000, // ours: what the embedded server can't do
    InsertFewerValues = 109,
    InsertMoreValues = 110,
    OneExpressionOnly = 116,
    SelectListFewer = 120,
    SelectListMore = 121,
    AggregateInWhere = 147,
    VariableDeclaredTwice = 134,
    VariableNotDeclared = 137,
    UnknownFunction = 195,
    ParameterMissing = 201,
    UnionColumnCount = 205,
    OperandClash = 206,
    InvalidColumn = 207,
    InvalidObject = 208,
    AmbiguousColumn = 209,
    ValuesDontMatchTable = 213,
    ConversionOverflow = 220,
    NestingTooDeep = 217,
    DateConversion = 241,
    DateOutOfRange = 242,
    ConversionFailed = 245,
    TypeTooLarge = 131,
    ScaleAbovePrecision = 192,
    UnknownDatePart = 155,
    MoneyConversion = 235,
    TextOverflowsInt = 248,
    UnknownStyle = 281,
    DateFromParts = 289,
    InvalidEscape = 506,
    ConversionNotAllowed = 529,
    DateDiffOverflow = 535,
    InvalidLength = 537,
    FloatingPoint = 3623,
    ColumnSpecifiedTwice = 264,
    SubqueryManyRows = 512,
    NullNotAllowed = 515,
    DateArithmeticOverflow = 517,
    IdentityInsertOff = 544,
    IdentityInsertMissing = 545,
    UnknownDatabase = 911,
    Timeout = -2,
    NoServer = 17,
    NotWithinTransaction = 226,
    FileFailure = 823,
    SystemDatabase = 3708,
    Deadlock = 1205,
    LockTimeout = 1222,
    DatabaseExists = 1801,
    NoSuchType = 2715,
    DuplicateKeyRow = 2601,
    ConstraintViolation = 2627,
    ColumnNamesNotUnique = 2705,
    ObjectExists = 2714,
    UnknownProcedure = 2812,
    CannotDrop = 3701,
    DatabaseInUse = 3702,
    CommitWithoutBegin = 3902,
    RollbackWithoutBegin = 3903,
    UnknownAlterObject = 4902,
    AlterAddNotNull = 4901,
    UnboundIdentifier = 4104,
    TooManyArguments = 8144,
    ColumnNotGrouped = 8120,
    CannotConvertType = 8114,
    ArithmeticOverflow = 8115,
    DivideByZero = 8134,
    IdentityExplicitNeedsList = 8101,
    UnknownParameter = 8145,
    Truncated = 8152,
    ColumnNotUpdatable = 8102,
    CursorNotOpen = 16917,
    CursorUnknown = 16916,
    CursorExists = 16915,
};

// The server's words with the arguments filled in for %1, %2 ...
QString errorText(Error error, const QStringList &arguments = {});

// Throws a DatabaseError with the server's words and number.
[[noreturn]] void fail(Error error, const QStringList &arguments = {});

// An error that crosses SQLite travels as text "#number words": a function registered in SQLite gives this to
// sqlite3_result_error, and what runs the statement throws it again as the DatabaseError that it was.
QByteArray packError(int number, const QString &words);
QByteArray packError(Error error, const QStringList &arguments = {});
[[noreturn]] void throwPacked(const char *message); // any other text becomes the message as it is

} // namespace sqlserver
