-- The built-in stored procedures. src/main/server_objects/script_book.h explains the form of this file.

-- ===== Common database

--: WriteSetting, Owner
SET NOCOUNT ON;
UPDATE DBASEINIT SET [VALUE] = @Value
WHERE [X_IUSER] = $(Owner) AND [SECTION] = @Section AND [KEY] = @Key AND [TYPE] = @Type
IF @@ROWCOUNT = 0
  INSERT INTO DBASEINIT ([X_IUSER], [SECTION], [KEY], [VALUE], [TYPE])
  VALUES ($(Owner), @Section, @Key, @Value, @Type)

--: WriteProgramIni
CREATE PROCEDURE dbo.WriteProgramIni
  @Section varchar(127), @Key varchar(127), @Value varchar(200), @Type int AS
$(WriteSetting, 0)

--: WriteSystemIni
CREATE PROCEDURE dbo.WriteSystemIni
  @SysIde int, @Section varchar(127), @Key varchar(127), @Value varchar(200), @Type int AS
$(WriteSetting, @SysIde)

--: OfTable
-- The counter of a common table (firm 0) is found by its name alone.
[X_TABLENAME] = @X_TableName AND (@X_FirmIde = 0 OR [X_FIRMIDE] = @X_FirmIde)

--: GetNextI
-- The next identifier of a table; @LastI is one more than its largest. A counter that is new, or that fell
-- behind the table, starts at @LastI plus the user's number.
CREATE PROCEDURE dbo.GetNextI
  @X_TableName varchar(127), @X_FirmIde int, @LastI int, @UserIde int, @X_Ide int OUTPUT AS
SET NOCOUNT ON;
BEGIN TRANSACTION
-- The hints also keep a second session from inserting the same counter.
UPDATE NEXTI WITH (UPDLOCK, HOLDLOCK) SET [X_IDE] = [X_IDE] + 1 WHERE $(OfTable)
IF @@ROWCOUNT = 0
  INSERT INTO NEXTI ([X_IDE], [X_TABLENAME], [X_FIRMIDE]) VALUES (@LastI + @UserIde, @X_TableName, @X_FirmIde)
SELECT @X_Ide = MAX([X_IDE]) FROM NEXTI WHERE $(OfTable)
IF @X_Ide IS NULL OR @X_Ide < @LastI
BEGIN
  SET @X_Ide = @LastI + @UserIde
  UPDATE NEXTI SET [X_IDE] = @X_Ide WHERE $(OfTable)
END
COMMIT TRANSACTION

--: SetLock
-- Takes the lock of a row when it is free. @@X_User is who held it before, @@Flag whether that is another user.
CREATE PROCEDURE dbo.SetLock
  @X_Ide int, @X_TableName varchar(127), @X_FirmIde int, @X_IUser int, @X_User varchar(127),
  @@X_User varchar(127) OUTPUT, @@Flag bit OUTPUT AS
SET NOCOUNT ON;
SELECT @@Flag = 0, @@X_User = ''
BEGIN TRANSACTION
-- Without the hints two sessions could both find the lock free.
SELECT @@X_User = ISNULL([X_USER], ''), @@Flag = CASE WHEN [X_IUSER] = @X_IUser THEN 0 ELSE 1 END
FROM LOCKS WITH (UPDLOCK, HOLDLOCK)
WHERE [X_IDE] = @X_Ide AND [X_TABLENAME] = @X_TableName AND [X_FIRMIDE] = @X_FirmIde
IF @@ROWCOUNT = 0
  INSERT INTO LOCKS ([X_IDE], [X_TABLENAME], [X_IUSER], [X_USER], [X_FIRMIDE])
  VALUES (@X_Ide, @X_TableName, @X_IUser, @X_User, @X_FirmIde)
COMMIT TRANSACTION

--: SetRefs
-- Tells the other programs that a table has changed.
CREATE PROCEDURE dbo.SetRefs @X_TableName varchar(127), @X_FirmIde int AS
SET NOCOUNT ON;
UPDATE REFS SET [X_LASTREF] = [X_LASTREF] + 1 WHERE [X_TABLENAME] = @X_TableName AND [X_FIRMIDE] = @X_FirmIde

-- ===== Company database

--: OfPosition
[X_I_POZL] = @X_I_POZL AND [X_IP] = @X_IP

--: PzLstSetSys
-- Stores the value of a system field on a position of a pay list. Empty values have no row.
CREATE PROCEDURE dbo.PzLstSetSys @X_I_POZL int, @X_IP smallint, @X_I_SYS int, @WW money, @KOREKTA smallint AS
SET NOCOUNT ON;
IF @WW = 0 AND @KOREKTA = 0
  DELETE FROM POZLSYS WHERE $(OfPosition)
ELSE
BEGIN
  UPDATE POZLSYS SET [X_I_SYS] = @X_I_SYS, [WW] = @WW, [KOREKTA] = @KOREKTA WHERE $(OfPosition)
  IF @@ROWCOUNT = 0
    INSERT INTO POZLSYS ([X_I_POZL], [X_IP], [X_I_SYS], [WW], [KOREKTA])
    VALUES (@X_I_POZL, @X_IP, @X_I_SYS, @WW, @KOREKTA)
END

--: PzLstSetSkl
-- The same for a pay component.
CREATE PROCEDURE dbo.PzLstSetSkl
  @X_I_POZL int, @X_IP smallint, @X_I_SKL int, @WW money, @WZ money, @KOREKTA smallint, @NOM money, @WSP float AS
SET NOCOUNT ON;
IF @WW = 0 AND @WZ = 0 AND @KOREKTA = 0 AND @NOM = 0 AND @WSP = 0
  DELETE FROM POZLSKL WHERE $(OfPosition)
ELSE
BEGIN
  UPDATE POZLSKL
  SET [X_I_SKL] = @X_I_SKL, [WW] = @WW, [WZ] = @WZ, [KOREKTA] = @KOREKTA, [NOM] = @NOM, [WSP] = @WSP
  WHERE $(OfPosition)
  IF @@ROWCOUNT = 0
    INSERT INTO POZLSKL ([X_I_POZL], [X_IP], [X_I_SKL], [WW], [WZ], [KOREKTA], [NOM], [WSP])
    VALUES (@X_I_POZL, @X_IP, @X_I_SKL, @WW, @WZ, @KOREKTA, @NOM, @WSP)
END

--: InsPozKartZas
-- The twelve empty months of a new card of a sickness benefit.
CREATE PROCEDURE dbo.InsPozKartZas @X_I_KARTY int AS
INSERT INTO POZ_KRTZ ([X_I_KARTY])
SELECT @X_I_KARTY FROM $(Numbers) WHERE Nr <= 12

--: JoinCodeText, Table, Column, Value
LEFT OUTER JOIN $(Common).KODY k ON k.TABLENAME = '$(Table)' AND k.FIELDNAME = '$(Column)' AND k.[VALUE] = $(Value)

--: Nieobecnosci
-- All absences of one employment, or with 0 of everybody. Excused and unexcused days (19 and 20) may stand on
-- the work card alone.
CREATE PROCEDURE dbo.Nieobecnosci @X_IHistorii int AS
SELECT A.X_I_HISTORII AS X_IHistorii, A.OKRES_OD AS [Od], A.OKRES_DO AS [Do], k.[TEXT] AS Rodzaj
FROM KART_ZAS A
$(JoinCodeText, KART_ZAS, R_NIEOB, A.R_NIEOB)
WHERE @X_IHistorii IN (0, A.X_I_HISTORII)
UNION
SELECT A.X_I_HISTORII, A.[OD], A.[DO], k.[TEXT]
FROM KART_URL A
$(JoinCodeText, KART_URL, R_DNIA, A.R_DNIA)
WHERE @X_IHistorii IN (0, A.X_I_HISTORII) AND A.L = 0
UNION
SELECT A.X_IHistoria, A.[Od], A.[Do], k.[TEXT]
FROM OKRESHIS A
$(JoinCodeText, OKRESHIS, Rodzaj_nieobecnosci, A.Rodzaj_nieobecnosci)
WHERE @X_IHistorii IN (0, A.X_IHistoria)
UNION
SELECT A.X_I_HISTORII, A.Absent, A.Absent, LOWER(k.[TEXT])
FROM (SELECT X_I_HISTORII, MIESIAC, DATEADD(d, Nr - 1, dbo.fn_BDate(MIESIAC, ROK)) AS Absent,
             $(DayValue, DP, Nr) AS Code
      FROM NKART_PR CROSS JOIN $(Numbers)
      WHERE @X_IHistorii IN (0, X_I_HISTORII)) A
$(JoinCodeText, NKART_PR, NAZWA_DNIA, A.Code)
WHERE A.Code IN (19, 20) AND MONTH(A.Absent) = A.MIESIAC
