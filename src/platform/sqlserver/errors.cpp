/*
 * Keeps the wording of the server's errors and turns an Error with its arguments into an exception
 * or into a line of text. errorText finds the wording and fills it in; fail throws the result as a
 * DatabaseError together with the error's number. packError writes the same number and words into
 * one byte string, for places where an error has to travel as plain text, and throwPacked reads
 * such a string back and throws. The two must agree on the format, so a change to one needs the
 * same change in the other.
 */
#include "platform/sqlserver/errors.h"

#include "platform/system/exception.h"

#include <algorithm>

namespace sqlserver {

namespace {

// The wording of one error. The text is a zero-terminated UTF-16 literal, which lets the whole
// table be a compile-time constant; errorText reads it up to the terminator. "%1" to "%9" stand
// for the arguments, counted from one.
struct Message {
    Error error;
    const char16_t *text;
};

// Rows may stand in any order, as errorText searches by the error; of two rows for one error the
// first would win. The numbers in a text are an agreement with the callers on the order of
// arguments: SecondClusteredIndex takes the table as "%1" and the existing index as "%2", just as
// appendIndex passes them. An argument may be used twice, as "%2" is in DropOtherKind, and need
// not appear in numerical order. Raised consists of "%1" alone, so its whole wording comes from
// the caller.
constexpr Message messages[] = {
    {Error::SyntaxNear, u"Incorrect syntax near '%1'."},
    {Error::UnclosedQuote, u"Unclosed quotation mark after the character string '%1'."},
    {Error::NameTooLong, u"The identifier that starts with '%1' is too long. Maximum length is 128."},
    {Error::BatchMustBeginWith, u"'%1' must be the first statement in a query batch."},
    {Error::CommentNotClosed, u"Missing end comment mark '*/'."},
    {Error::TooManyPrefixes,
     u"The name '%1' contains more than the maximum number of prefixes. The maximum is %2."},
    {Error::BreakOutsideLoop, u"Cannot use a BREAK statement outside the scope of a WHILE statement."},
    {Error::ContinueOutsideLoop, u"Cannot use a CONTINUE statement outside the scope of a WHILE statement."},
    {Error::AssignAndReturn, u"A SELECT statement that assigns a value to a variable must not be combined "
                             u"with data-retrieval operations."},
    {Error::KeywordNear, u"Incorrect syntax near the keyword '%1'."},
    {Error::FloatTooBig,
     u"The floating point value '%1' is out of the range of computer representation (8 bytes)."},
    {Error::ReturnValueHere, u"A RETURN statement with a return value cannot be used in this context."},
    {Error::NestedTooDeeply, u"Some part of your SQL statement is nested too deeply. Rewrite the query or "
                             u"break it up into smaller queries."},
    {Error::UnknownHint,
     u"\"%1\" is not a recognized table hints option. If it is intended as a parameter to a table-valued "
     u"function or to the CHANGETABLE function, ensure that your database compatibility mode is set to 90."},
    {Error::SideEffectInFunction, u"Invalid use of a side-effecting operator '%1' within a function."},
    {Error::RowsFromFunction,
     u"Select statements included within a function cannot return data to a client."},
    {Error::FunctionMustReturn, u"The last statement included within a function must be a return statement."},
    {Error::NumberTooBig,
     u"The number '%1' is out of the range for numeric representation (maximum precision 38)."},
    {Error::OrderByInSubquery,
     u"The ORDER BY clause is invalid in views, inline functions, derived tables, subqueries, and common "
     u"table expressions, unless TOP, OFFSET or FOR XML is also specified."},
    {Error::NotACondition,
     u"An expression of non-boolean type specified in a context where a condition is expected, near '%1'."},
    {Error::GroupByExpression,
     u"Each GROUP BY expression must contain at least one column that is not an outer reference."},
    {Error::NotSupported, u"The embedded server does not support %1."},
    {Error::InsertFewerValues,
     u"There are more columns in the INSERT statement than values specified in the VALUES clause. The number "
     u"of values in the VALUES clause must match the number of columns specified in the INSERT statement."},
    {Error::InsertMoreValues, u"There are fewer columns in the INSERT statement than values specified in the "
                              u"VALUES clause. The number of values in the VALUES clause must match the "
                              u"number of columns specified in the INSERT statement."},
    {Error::OneExpressionOnly, u"Only one expression can be specified in the select list when the subquery "
                               u"is not introduced with EXISTS."},
    {Error::OrderNotInUnion, u"ORDER BY items must appear in the select list if the statement contains a "
                             u"UNION, INTERSECT or EXCEPT operator."},
    {Error::UnknownPrefix,
     u"The column prefix '%1' does not match with a table name or alias name used in the query."},
    {Error::OrderPosition,
     u"The ORDER BY position number %1 is out of range of the number of items in the select list."},
    {Error::NestedAggregate,
     u"Cannot perform an aggregate function on an expression containing an aggregate or a subquery."},
    {Error::AggregateInGroupBy, u"Cannot use an aggregate or a subquery in an expression used for the group "
                                u"by list of a GROUP BY clause."},
    {Error::OrderNotInDistinct,
     u"ORDER BY items must appear in the select list if SELECT DISTINCT is specified."},
    {Error::AggregateInSet, u"An aggregate may not appear in the set list of an UPDATE statement."},
    {Error::ArgumentCount, u"The %1 function requires %2 argument(s)."},
    {Error::ArgumentRange, u"The %1 function requires %2 to %3 arguments."},
    {Error::ImplicitConversion, u"Implicit conversion from data type %1 to %2 is not allowed. Use the "
                                u"CONVERT function to run this query."},
    {Error::CatalogChanged, u"Ad hoc updates to system catalogs are not allowed."},
    {Error::NoTableToSelectFrom, u"Must specify table to select from."},
    {Error::TooFewArguments,
     u"An insufficient number of arguments were supplied for the procedure or function %1."},
    {Error::IncompatibleOperands, u"The data types %1 and %2 are incompatible in the %3 operator."},
    {Error::AliasTwice, u"The correlation name '%1' is specified multiple times in a FROM clause."},
    {Error::SameExposedNames, u"The objects \"%1\" and \"%2\" in the FROM clause have the same exposed "
                              u"names. Use correlation names to distinguish them."},
    {Error::InvalidTop, u"A TOP or FETCH clause contains an invalid value."},
    {Error::InvalidParameter, u"Invalid parameter %1 specified for %2."},
    {Error::NameMissing, u"An object or column name is missing or empty. For SELECT INTO statements, verify "
                         u"each column has a name."},
    {Error::WindowMisplaced, u"Windowed functions can only appear in the SELECT or ORDER BY clauses."},
    {Error::WindowNeedsOrder, u"The function '%1' must have an OVER clause with ORDER BY."},
    {Error::UnknownUserFunction, u"Cannot find either column \"%1\" or the user-defined function or "
                                 u"aggregate \"%2\", or the name is ambiguous."},
    {Error::InvalidOperand, u"Operand data type %1 is invalid for %2 operator."},
    {Error::HavingNotGrouped, u"Column '%1' is invalid in the HAVING clause because it is not contained in "
                              u"either an aggregate function or the GROUP BY clause."},
    {Error::OrderNotGrouped, u"Column \"%1\" is invalid in the ORDER BY clause because it is not contained "
                             u"in either an aggregate function or the GROUP BY clause."},
    {Error::AmbiguousTable, u"The table '%1' is ambiguous."},
    {Error::NoColumnName, u"No column name was specified for column %1 of '%2'."},
    {Error::ColumnNameTwice, u"The column '%1' was specified multiple times for '%2'."},
    {Error::MoreColumnsThanNames, u"'%1' has more columns than were specified in the column list."},
    {Error::FewerColumnsThanNames, u"'%1' has fewer columns than were specified in the column list."},
    {Error::RowsDiffer, u"The number of columns for each row in a table value constructor must be the same."},
    {Error::WindowMissing, u"The function '%1' must have an OVER clause."},
    {Error::SelectListFewer, u"The select list for the INSERT statement contains fewer items than the insert "
                             u"list. The number of SELECT values must match the number of INSERT columns."},
    {Error::SelectListMore, u"The select list for the INSERT statement contains more items than the insert "
                            u"list. The number of SELECT values must match the number of INSERT columns."},
    {Error::AggregateInWhere,
     u"An aggregate may not appear in the WHERE clause unless it is in a subquery contained in a HAVING "
     u"clause or a select list, and the column being aggregated is an outer reference."},
    {Error::VariableDeclaredTwice, u"The variable name '%1' has already been declared. Variable names must "
                                   u"be unique within a query batch or stored procedure."},
    {Error::VariableNotDeclared, u"Must declare the scalar variable \"%1\"."},
    {Error::UnknownFunction, u"'%1' is not a recognized built-in function name."},
    {Error::ParameterMissing, u"Procedure or function '%1' expects parameter '%2', which was not supplied."},
    {Error::UnionColumnCount, u"All queries combined using a UNION, INTERSECT or EXCEPT operator must have "
                              u"an equal number of expressions in their target lists."},
    {Error::OperandClash, u"Operand type clash: %1 is incompatible with %2"},
    {Error::InvalidColumn, u"Invalid column name '%1'."},
    {Error::InvalidObject, u"Invalid object name '%1'."},
    {Error::AmbiguousColumn, u"Ambiguous column name '%1'."},
    {Error::ValuesDontMatchTable,
     u"Column name or number of supplied values does not match table definition."},
    {Error::ConversionOverflow, u"Arithmetic overflow error for data type %1, value = %2."},
    {Error::NestingTooDeep,
     u"Maximum stored procedure, function, trigger, or view nesting level exceeded (limit 32)."},
    {Error::DateConversion, u"Conversion failed when converting date and/or time from character string."},
    {Error::DateOutOfRange,
     u"The conversion of a %1 data type to a %2 data type resulted in an out-of-range value."},
    {Error::ConversionFailed, u"Conversion failed when converting the %1 value '%2' to data type %3."},
    {Error::TypeTooLarge, u"The size (%1) given to the type '%2' exceeds the maximum allowed (%3)."},
    {Error::ScaleAbovePrecision, u"The scale must be less than or equal to the precision."},
    {Error::UnknownDatePart, u"'%1' is not a recognized %2 option."},
    {Error::MoneyConversion, u"Cannot convert a char value to money. The char value has incorrect syntax."},
    {Error::TextOverflowsInt, u"The conversion of the %1 value '%2' overflowed an %3 column."},
    {Error::UnknownStyle,
     u"%1 is not a valid style number when converting from datetime to a character string."},
    {Error::DateFromParts,
     u"Cannot construct data type %1, some of the arguments have values which are not valid."},
    {Error::InvalidEscape, u"The invalid escape character \"%1\" was specified in a LIKE predicate."},
    {Error::ConversionNotAllowed, u"Explicit conversion from data type %1 to %2 is not allowed."},
    {Error::DateDiffOverflow,
     u"The datediff function resulted in an overflow. The number of dateparts separating two date/time "
     u"instances is too large. Try to use datediff with a less precise datepart."},
    {Error::InvalidLength, u"Invalid length parameter passed to the %1 function."},
    {Error::FloatingPoint, u"An invalid floating point operation occurred."},
    {Error::ColumnSpecifiedTwice,
     u"The column name '%1' is specified more than once in the SET clause or column list of an INSERT. A "
     u"column cannot be assigned more than one value in the same clause. Modify the clause to make sure that "
     u"a column is updated only once. If this statement updates or inserts columns into a view, column "
     u"aliasing can conceal the duplication in your code."},
    {Error::SubqueryManyRows, u"Subquery returned more than 1 value. This is not permitted when the subquery "
                              u"follows =, !=, <, <= , >, >= or when the subquery is used as an expression."},
    {Error::NullNotAllowed,
     u"Cannot insert the value NULL into column '%1', table '%2'; column does not allow nulls. %3 fails."},
    {Error::DateArithmeticOverflow, u"Adding a value to a '%1' column caused an overflow."},
    {Error::IdentityInsertOff,
     u"Cannot insert explicit value for identity column in table '%1' when IDENTITY_INSERT is set to OFF."},
    {Error::IdentityInsertMissing,
     u"Explicit value must be specified for identity column in table '%1' either when IDENTITY_INSERT is set "
     u"to ON or when a replication user is inserting into a NOT FOR REPLICATION identity column."},
    {Error::UnknownDatabase, u"Database '%1' does not exist. Make sure that the name is entered correctly."},
    {Error::Timeout, u"Query timeout expired"},
    {Error::NoServer, u"Serwer SQL nie istnieje lub odmówiono do niego dostępu. (%1)"},
    {Error::NotWithinTransaction, u"%1 statement not allowed within multi-statement transaction."},
    {Error::OnlyReading, u"Failed to update the database because this statement may only read."},
    {Error::FileFailure, u"The operating system returned an error for '%1': %2."},
    {Error::SystemDatabase, u"Cannot drop the database '%1' because it is a system database."},
    {Error::NoSuchSchema,
     u"The specified schema name \"%1\" either does not exist or you do not have permission to use it."},
    {Error::SecondPrimaryKey, u"Table '%1' already has a primary key defined on it."},
    {Error::SecondDefault, u"Column already has a DEFAULT bound to it."},
    {Error::SecondClusteredIndex, u"Cannot create more than one clustered index on table '%1'. Drop the "
                                  u"existing clustered index '%2' before creating another."},
    {Error::SecondIdentity,
     u"Multiple identity columns specified for table '%1'. Only one identity column per table is allowed."},
    {Error::IdentityType, u"Identity column '%1' must be of data type int, bigint, smallint, tinyint, or "
                          u"decimal or numeric with a scale of 0, and constrained to be nonnullable."},
    {Error::NullablePrimaryKey, u"Cannot define PRIMARY KEY constraint on nullable column in table '%1'."},
    {Error::UnknownKeyColumn, u"Column name '%1' does not exist in the target table or view."},
    {Error::IndexExists,
     u"The operation failed because an index or statistics with name '%1' already exists on table '%2'."},
    {Error::KeyColumnType,
     u"Column '%1' in table '%2' is of a type that is invalid for use as a key column in an index."},
    {Error::DuplicatesInNewIndex, u"The CREATE UNIQUE INDEX statement terminated because a duplicate key was "
                                  u"found for the object name '%1' and the index name '%2'."},
    {Error::AlterOtherKind, u"Cannot perform alter on '%1' because it is an incompatible object type."},
    {Error::DropOtherKind, u"Cannot use DROP %1 with '%2' because '%2' is a %3. Use DROP %4."},
    {Error::IndexOfConstraint,
     u"An explicit DROP INDEX is not allowed on index '%1'. It is being used for %2 constraint enforcement."},
    {Error::NotAConstraint, u"'%1' is not a constraint."},
    {Error::DropOnlyColumn, u"ALTER TABLE DROP COLUMN failed because '%1' is the only data column in table "
                            u"'%2'. A table must have at least one data column."},
    {Error::AlterUnknownColumn,
     u"ALTER TABLE %1 COLUMN failed because column '%2' does not exist in table '%3'."},
    {Error::DependsOnColumn, u"The %1 '%2' is dependent on column '%3'."},
    {Error::RenameUnknown,
     u"Either the parameter @objname is ambiguous or the claimed @objtype (%1) is wrong."},
    {Error::RenameToTaken, u"Error: The new name '%1' is already in use as a %2 name and would cause a "
                           u"duplicate that is not permitted."},
    {Error::Deadlock, u"Transaction was deadlocked on lock resources with another process and has been "
                      u"chosen as the deadlock victim. Rerun the transaction."},
    {Error::LockTimeout, u"Lock request time out period exceeded."},
    {Error::DatabaseExists, u"Database '%1' already exists. Choose a different database name."},
    {Error::NoSuchType, u"Column, parameter, or variable %1: Cannot find data type %2."},
    {Error::DuplicateKeyRow, u"Cannot insert duplicate key row in object '%1' with unique index '%2'."},
    {Error::ConstraintViolation,
     u"Violation of %1 constraint '%2'. Cannot insert duplicate key in object '%3'."},
    {Error::ColumnNamesNotUnique, u"Column names in each table must be unique. Column name '%1' in table "
                                  u"'%2' is specified more than once."},
    {Error::ObjectExists, u"There is already an object named '%1' in the database."},
    {Error::UnknownProcedure, u"Could not find stored procedure '%1'."},
    {Error::CannotDrop, u"Cannot drop the %1 '%2', because it does not exist or you do not have permission."},
    {Error::DatabaseInUse, u"Cannot drop database \"%1\" because it is currently in use."},
    {Error::CommitWithoutBegin, u"The COMMIT TRANSACTION request has no corresponding BEGIN TRANSACTION."},
    {Error::RollbackWithoutBegin,
     u"The ROLLBACK TRANSACTION request has no corresponding BEGIN TRANSACTION."},
    {Error::UnknownAlterObject,
     u"Cannot find the object \"%1\" because it does not exist or you do not have permissions."},
    {Error::AlterAddNotNull,
     u"ALTER TABLE only allows columns to be added that can contain nulls, or have a DEFAULT definition "
     u"specified, or the column being added is an identity or timestamp column, or alternatively if none of "
     u"the previous conditions are satisfied the table must be empty to allow addition of this column. "
     u"Column '%1' cannot be added to non-empty table '%2' because it does not satisfy these conditions."},
    {Error::UnboundIdentifier, u"The multi-part identifier \"%1\" could not be bound."},
    {Error::TooManyArguments, u"Procedure or function %1 has too many arguments specified."},
    {Error::ColumnNotGrouped, u"Column '%1' is invalid in the select list because it is not contained in "
                              u"either an aggregate function or the GROUP BY clause."},
    {Error::CannotConvertType, u"Error converting data type %1 to %2."},
    {Error::ArithmeticOverflow, u"Arithmetic overflow error converting %1 to data type %2."},
    {Error::DivideByZero, u"Divide by zero error encountered."},
    {Error::IdentityExplicitNeedsList, u"An explicit value for the identity column in table '%1' can only be "
                                       u"specified when a column list is used and IDENTITY_INSERT is ON."},
    {Error::UnknownParameter, u"%1 is not a parameter for procedure %2."},
    {Error::Truncated, u"String or binary data would be truncated."},
    {Error::ColumnNotUpdatable, u"Cannot update identity column '%1'."},
    {Error::CursorNotOpen, u"Cursor is not open."},
    {Error::CursorUnknown, u"A cursor with the name '%1' does not exist."},
    {Error::CursorAlreadyOpen, u"The cursor is already open."},
    {Error::CursorForwardOnly, u"fetch: The fetch type cannot be used with forward only cursors."},
    {Error::FetchCountDiffers,
     u"Cursorfetch: The number of variables declared in the INTO list must match that of selected columns."},
    {Error::TransactionCountChanged,
     u"Transaction count after EXECUTE indicates a mismatching number of BEGIN and COMMIT statements. "
     u"Previous count = %1, current count = %2."},
    {Error::ArgumentNeedsName,
     u"Must pass parameter number %1 and subsequent parameters as '@name = value'."},
    {Error::ArgumentGivenTwice, u"Parameter '%1' was supplied multiple times."},
    {Error::NotAnOutput, u"The formal parameter \"%1\" was not declared as an OUTPUT parameter, but the "
                         u"actual parameter passed in requested output."},
    {Error::MarkerWithoutValue, u"No value given for one or more required parameters."},
    {Error::InvalidDateOrder, u"SET DATEFORMAT date order '%1' is invalid."},
    {Error::InvalidFirstWeekday, u"SET DATEFIRST %1 is out of range."},
    {Error::NoIdentity, u"Table '%1' does not have the identity property. Cannot perform SET operation."},
    {Error::IdentityInsertTaken,
     u"IDENTITY_INSERT is already ON for table '%1.dbo.%2'. Cannot perform SET operation for table '%3'."},
    {Error::UseInRoutine, u"a USE database statement is not allowed in a procedure, function or trigger."},
    {Error::CannotOpenDatabase, u"Cannot open database \"%1\" requested by the login. The login failed."},
    {Error::Raised, u"%1"},
    {Error::CursorExists, u"A cursor with the name '%1' already exists."},
};

} // namespace

// Finds the wording and puts the arguments in place of their numbers. TypeTooLarge with "9000",
// "varchar" and "8000" gives: The size (9000) given to the type 'varchar' exceeds the maximum
// allowed (8000). The arguments go in as they are, without quoting or shortening; quotation marks
// around a name belong to the wording, so callers pass the bare name.
QString errorText(Error error, const QStringList &arguments) {
    // A plain search from the top is enough, since it runs only when an error is being reported.
    // The result is a pointer into the constant table, so nothing is copied and it stays valid.
    const auto *message = std::ranges::find(messages, error, &Message::error);
    // Each Error that is passed in needs a row in the table. Q_ASSERT stops a debug build at an
    // error without one and is compiled out where QT_NO_DEBUG is set, so add the row together with
    // the new Error.
    Q_ASSERT(message != std::end(messages));
    // Filled in one pass, so that a "%1" inside an argument stays as it is.
    QString text;
    // Walks the literal up to its terminating zero. A round takes one character of plain text, or
    // two when it meets a placeholder, and text only ever grows at its end. What an argument
    // brought in is therefore not looked at again.
    for (const char16_t *c = message->text; *c; ++c) {
        // Turns the digit after a percent sign into a list position: "%1" gives 0 and "%9" gives
        // 8. The subtraction is done in int, so characters below '1' come out negative and those
        // above '9' come out greater than 8. Reading c[1] stays inside the literal even for a
        // percent sign at the very end, where it meets the terminating zero and gives -49. Only
        // one digit is read: "%10" would be the first argument followed by a 0.
        const int index = *c == u'%' ? c[1] - u'1' : -1;
        // Everything that is no placeholder is copied as it stands. That includes a percent sign
        // without a digit from 1 to 9 behind it; the character after it is then handled in the
        // next round like any other, so a percent sign in a wording needs no doubling.
        if (index < 0 || index > 8) {
            text += QChar(*c);
            continue;
        }
        // QStringList::value gives an empty string for a position beyond the end, where operator[]
        // would not be allowed. An argument that the caller left out thus leaves a gap in the
        // sentence, for example '' in place of a name, and the error is still reported. Arguments
        // that the wording does not mention are ignored.
        text += arguments.value(index);
        // Steps from the percent sign to its digit; the loop's own increment then steps over the
        // digit. Without this the digit would appear in the text after the argument.
        ++c;
    }
    return text;
}

// Never returns, and callers build on that: typeNamed dereferences its search result right after
// the check, and unlimited has no return value after the call in its default branch. The wording
// is complete before the throw, so whoever catches the exception needs neither the table nor the
// arguments. The number is the value of the Error itself, which makes the enum's values part of
// what callers see; renumbering it changes the reported errors.
void fail(Error error, const QStringList &arguments) {
    throw DatabaseError(errorText(error, arguments), int(error));
}

// Gives a number sign, the number in decimal, one blank and then the words in UTF-8. With 1234 and
// "Cursor is not open." the result is "#1234 Cursor is not open." The words may contain blanks and
// number signs of their own, because throwPacked splits at the first blank only, and the number
// before it contains none. This overload takes words that are already complete and does not look
// for placeholders in them.
QByteArray packError(int number, const QString &words) {
    return '#' + QByteArray::number(number) + ' ' + words.toUtf8();
}

// Fills in the arguments before packing, because the string has no room for a separate list of
// them. Number and words are the ones that fail would throw for the same error, so an error that
// goes through packError and throwPacked reaches the catcher looking like one thrown directly.
QByteArray packError(Error error, const QStringList &arguments) {
    return packError(int(error), errorText(error, arguments));
}

// Takes both packed strings and ordinary messages, and throws in either case. "#1234 Cursor is not
// open." becomes an exception with the number 1234 and the words after the blank. A message that
// does not begin with a number sign, such as "disk full", keeps its whole text and gets the number
// 0. So does one like "#abc failed", where the part before the blank is not a number.
void throwPacked(const char *message) {
    const QString text = QString::fromUtf8(message);
    // The first blank ends the number; later ones belong to the words. It is looked for in
    // messages that are not packed too, but its position is then not used for cutting the text.
    const qsizetype blank = text.indexOf(u' ');
    // Starts as false because toInt, which sets it, is not called for a text without the number
    // sign. The flag decides, not the number: "#0 words" is packed although its number is 0, the
    // same value that an ordinary message gets.
    bool packed = false;
    // Cuts out what lies between the number sign and the blank. In "#1234 Cursor is not open." the
    // blank is at 5, so four characters from position 1 are read, "1234". The view avoids a copy
    // of the digits. toInt takes the whole piece or nothing, so "#12a words" does not count as
    // packed.
    const int number = text.startsWith(u'#') ? QStringView(text).mid(1, blank - 1).toInt(&packed) : 0;
    // Position blank + 1 is the first character of the words, 6 in the example above. An ordinary
    // message is passed on uncut, including any number sign it begins with, so nothing of its text
    // is lost.
    throw DatabaseError(packed ? text.mid(blank + 1) : text, number);
}

} // namespace sqlserver
