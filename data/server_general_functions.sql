-- General functions, and the pieces that several files use. src/main/server_objects/script_book.h explains the
-- form of this file.

--: Numbers
-- A table with the column Nr from 1 to 31.
(SELECT 1 AS Nr UNION ALL SELECT 2 UNION ALL SELECT 3 UNION ALL SELECT 4 UNION ALL SELECT 5
 UNION ALL SELECT 6 UNION ALL SELECT 7 UNION ALL SELECT 8 UNION ALL SELECT 9 UNION ALL SELECT 10
 UNION ALL SELECT 11 UNION ALL SELECT 12 UNION ALL SELECT 13 UNION ALL SELECT 14 UNION ALL SELECT 15
 UNION ALL SELECT 16 UNION ALL SELECT 17 UNION ALL SELECT 18 UNION ALL SELECT 19 UNION ALL SELECT 20
 UNION ALL SELECT 21 UNION ALL SELECT 22 UNION ALL SELECT 23 UNION ALL SELECT 24 UNION ALL SELECT 25
 UNION ALL SELECT 26 UNION ALL SELECT 27 UNION ALL SELECT 28 UNION ALL SELECT 29 UNION ALL SELECT 30
 UNION ALL SELECT 31) Numbers

--: DayValue, Buffer, Day
-- A buffer holds a signed 16-bit number for each day, the low byte first; the server wants the high one first.
CAST(SUBSTRING($(Buffer), 2 * $(Day), 1) + SUBSTRING($(Buffer), 2 * $(Day) - 1, 1) AS smallint)

--: FindDay
-- Turns @Dzien, @Mies and @Rok into the date @Day. A day that the month doesn't have answers 0.
DECLARE @Day datetime
SET @Day = DATEADD(d, @Dzien - 1, dbo.fn_BDate(@Mies, @Rok))
IF DAY(@Day) <> @Dzien OR MONTH(@Day) <> @Mies RETURN 0

--: OpenPeriodHolds, From, To, First, Last
-- The days from First to Last lie in a period whose end may be open.
($(From) <= $(First) AND ($(To) IS NULL OR $(Last) <= $(To)))

--: NewLine
CHAR(13) + CHAR(10)

-- ===== Columns that the functions read and that databases of older versions lack

--: AddColumn, Table, Column, Type
IF NOT EXISTS (SELECT * FROM INFORMATION_SCHEMA.COLUMNS WHERE TABLE_NAME = '$(Table)' AND COLUMN_NAME = '$(Column)')
  ALTER TABLE $(Table) ADD $(Column) $(Type)

--: ALTER_TABLE_HISTORIA_ADD_COLUMNS_B
$(AddColumn, HISTORIA, BOd, DATETIME NULL)
$(AddColumn, HISTORIA, BDo, DATETIME NULL)
$(AddColumn, OKRESHIS, Status, SMALLINT NOT NULL DEFAULT 0)

--: ALTER_TABLE_HISTORIA_ADD_COLUMN_X_IJednostka
$(AddColumn, HISTORIA, X_IJednostka, INT NULL)

-- ===== Common database

--: fn_Kod
-- The text of a code.
CREATE FUNCTION dbo.fn_Kod (@tablename varchar(30), @fieldname varchar(30), @value smallint)
RETURNS varchar(100) AS
BEGIN
  RETURN ISNULL((SELECT TOP 1 [TEXT] FROM KODY WITH (NOLOCK)
                 WHERE TABLENAME = @tablename AND FIELDNAME = @fieldname AND [VALUE] = @value
                 ORDER BY X_I DESC), '')
END

--: fn_Podsw
-- Whether a user has selected the row @xi. The first 30 users have a bit each in its column X_P.
CREATE FUNCTION dbo.fn_Podsw (@xi int, @xp int, @useride int, @formname varchar(30)) RETURNS bit AS
BEGIN
  IF @useride < 31
    RETURN CASE WHEN (@xp & POWER(2, @useride - 1)) <> 0 THEN 1 ELSE 0 END
  IF EXISTS (SELECT * FROM HIGHLIGHTS WHERE X_USERIDE = @useride AND X_TABLENAME = @formname AND X_IREC = @xi)
    RETURN 1
  RETURN 0
END

-- ===== Company database

--: fn_BDate
-- The first day of a month.
CREATE FUNCTION dbo.fn_BDate (@Mc int, @Rok int) RETURNS datetime AS
BEGIN
  IF @Mc = 0 OR @Rok = 0 RETURN 0
  RETURN DATEADD(m, (@Rok - 1900) * 12 + @Mc - 1, 0)
END

--: fn_EDate
-- The last day of a month.
CREATE FUNCTION dbo.fn_EDate (@Mc int, @Rok int) RETURNS datetime AS
BEGIN
  IF @Mc = 0 OR @Rok = 0 RETURN 0
  RETURN DATEADD(d, -1, DATEADD(m, 1, dbo.fn_BDate(@Mc, @Rok)))
END

--: fn_DateFromParts
CREATE FUNCTION dbo.fn_DateFromParts (@year int, @month int, @day int) RETURNS datetime AS
BEGIN
  RETURN DATEADD(d, @day - 1, dbo.fn_BDate(@month, @year))
END

--: fn_Min_Date
-- The earlier date; NULL when either is.
CREATE FUNCTION dbo.fn_Min_Date (@Param1 datetime, @Param2 datetime) RETURNS datetime AS
BEGIN
  RETURN CASE WHEN @Param1 < @Param2 OR @Param1 IS NULL THEN @Param1 ELSE @Param2 END
END

--: fn_Max_Date
-- The later date; a NULL is passed over.
CREATE FUNCTION dbo.fn_Max_Date (@Param1 datetime, @Param2 datetime) RETURNS datetime AS
BEGIN
  RETURN CASE WHEN @Param1 > @Param2 OR @Param2 IS NULL THEN @Param1 ELSE @Param2 END
END

--: fn_Max
-- The greater amount; a NULL is passed over.
CREATE FUNCTION dbo.fn_Max (@val1 money, @val2 money) RETURNS money AS
BEGIN
  RETURN CASE WHEN @val1 > @val2 THEN @val1 ELSE ISNULL(@val2, @val1) END
END

--: fn_Podziel
-- A rounded quotient. Dividing by 0 gives 0, so that one empty row doesn't end a whole report.
CREATE FUNCTION dbo.fn_Podziel (@a float, @b float, @prec int) RETURNS float AS
BEGIN
  IF @a IS NULL OR @b IS NULL RETURN NULL
  IF @a = 0 OR @b = 0 RETURN 0
  RETURN ROUND(@a / @b, @prec)
END

--: fn_Kod_Chor
-- The letter code of a sick note.
CREATE FUNCTION dbo.fn_Kod_Chor (@value int) RETURNS varchar(1) AS
BEGIN
  RETURN CASE WHEN @value BETWEEN 0 AND 6 THEN SUBSTRING('-ABCDEF', @value + 1, 1) END
END

--: fn_PozFtr
-- The positions of a planned change of fields, a line each. A label that begins with @ is not for people.
CREATE FUNCTION dbo.fn_PozFtr (@X_IMaster int) RETURNS varchar(1000) AS
BEGIN
  DECLARE @Text varchar(1000)
  SET @Text = ''
  SELECT @Text = @Text + $(NewLine) + CAST(X_DisplayLabel + ': ' + ISNULL([Value], '') AS varchar(100)) + ' '
  FROM POZFIELDFTR
  WHERE X_IMaster = @X_IMaster AND X_DisplayLabel NOT LIKE '@%'
  RETURN @Text
END
