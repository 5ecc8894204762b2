-- Pay lists, contracts and the organisation. src/main/server_objects/script_book.h explains the form of this
-- file.

-- ===== Whose definitions

--: Own
dbo

--: KeepsOwn, Table
-- The firm keeps its own definitions, and has its copy of that table by now. Without the copy the statements
-- that read it are never compiled.
EXISTS (SELECT 1 FROM sysobjects WHERE name = '$(Table)' AND xtype = 'U')
AND EXISTS (SELECT 1 FROM $(Common).FIRM WITH (NOLOCK)
            WHERE LocalDef = 1 AND 'dane_' + CAST(X_I AS varchar(11)) = 'dane_0')

-- ===== Pay lists

--: SumOnLists, Value, Kind, Place, Definitions, Dates
-- One component (SKL) or system field (SYS) over the lists of an employment. Dates chooses the lists: 0 by their
-- day of payment, 1 by their period, 2 by their card date.
SELECT ISNULL(SUM($(Value)), 0)
FROM NPOZLIST P
JOIN LISTA L ON L.X_I = P.X_ILista
JOIN POZL$(Kind) A ON A.X_I_POZL = P.X_I
JOIN $($(Place)).$(Definitions) B ON A.X_I_$(Kind) = B.X_I
WHERE P.X_IZatrudnienie = @X_IHistorii AND B.Nazwa = @NazwaPola
  AND CASE $(Dates) WHEN 0 THEN L.Data_wyplaty WHEN 1 THEN L.[Od] WHEN 2 THEN L.X_Data_kartoteki END >= @Od
  AND (CASE $(Dates) WHEN 0 THEN L.Data_wyplaty WHEN 1 THEN L.[Do] WHEN 2 THEN L.X_Data_kartoteki END <= @Do
       OR @Do <= 0)

--: ReturnSumOnLists, Value, Kind, Definitions, Dates
IF $(KeepsOwn, $(Definitions))
  RETURN ($(SumOnLists, $(Value), $(Kind), Own, $(Definitions), $(Dates)))
RETURN ($(SumOnLists, $(Value), $(Kind), Common, $(Definitions), $(Dates)))

--: fn_LP_Skl
-- The values that were set (@War 0) or computed.
CREATE FUNCTION dbo.fn_LP_Skl
  (@War int, @Okres int, @NazwaPola varchar(65), @X_IHistorii int, @Od datetime, @Do datetime) RETURNS money AS
BEGIN
  $(ReturnSumOnLists, CASE WHEN @War = 0 THEN A.WZ ELSE A.WW END, SKL, Skladnik, @Okres)
END

--: ComputedOnLists, Name, Kind, Definitions, Dates
CREATE FUNCTION dbo.$(Name) (@NazwaPola varchar(65), @X_IHistorii int, @Od datetime, @Do datetime)
RETURNS money AS
BEGIN
  $(ReturnSumOnLists, A.WW, $(Kind), $(Definitions), $(Dates))
END

--: fn_LP_DSkl
$(ComputedOnLists, fn_LP_DSkl, SKL, Skladnik, 0)
--: fn_LP_WSkl
$(ComputedOnLists, fn_LP_WSkl, SKL, Skladnik, 1)
--: fn_LP_KSkl
$(ComputedOnLists, fn_LP_KSkl, SKL, Skladnik, 2)
--: fn_LP_DSys
$(ComputedOnLists, fn_LP_DSys, SYS, Polasys, 0)
--: fn_LP_WSys
$(ComputedOnLists, fn_LP_WSys, SYS, Polasys, 1)
--: fn_LP_KSys
$(ComputedOnLists, fn_LP_KSys, SYS, Polasys, 2)

--: fn_LP_Okres_Wynagr
-- The year (@what 0) or month (1) that a list belongs to; its register says which of its dates counts.
CREATE FUNCTION [dbo].[fn_LP_Okres_Wynagr] (@x_i int, @what int) RETURNS int AS
BEGIN
  RETURN (SELECT CASE @what
                   WHEN 0 THEN CASE R.Rodzaj WHEN 0 THEN L.Kartoteka_z_roku WHEN 1 THEN YEAR(L.[Do])
                                             WHEN 2 THEN YEAR(L.Data_wyplaty) END
                   WHEN 1 THEN CASE R.Rodzaj WHEN 0 THEN L.Kartoteka_z_miesiaca WHEN 1 THEN MONTH(L.[Do])
                                             WHEN 2 THEN MONTH(L.Data_wyplaty) END
                 END
          FROM LISTA L JOIN REJESTR R ON R.X_I = L.X_IRejestr
          WHERE L.X_I = @x_i)
END

--: fn_KZ_Zal_Podat
-- The advance of tax on a sickness benefit, in whole zloty. Once it is paid, the tax bracket of its position
-- decides.
CREATE FUNCTION dbo.fn_KZ_Zal_Podat (@x_i int) RETURNS money AS
BEGIN
  DECLARE @Gross money, @Bracket int, @Start datetime, @Rate money
  SELECT @Gross = Z.ZAS_BRUTTO, @Start = Z.OKRES_OD,
         @Bracket = CASE WHEN Z.X_I_POZ_L_WD > 0 THEN P.ProgPodat ELSE 1 END
  FROM KART_ZAS Z LEFT JOIN NPOZLIST P ON P.X_I = Z.X_I_POZ_L_WD
  WHERE Z.X_I = @x_i AND Z.R_NIEOB NOT IN (18, 20)
  IF @@ROWCOUNT = 0 RETURN 0
  SET @Rate = CASE @Bracket WHEN 1 THEN CASE WHEN @Start >= $(DateFromParts)(2009,1,1) THEN 0.18 ELSE 0.19 END
                            WHEN 2 THEN 0.30
                            WHEN 3 THEN 0.40 END
  RETURN ROUND(@Gross * @Rate, 0)
END

-- ===== Contracts

--: Slot, Nr
WHEN X_ISkl$(Nr) THEN CASE WHEN @War = 0 THEN CAST(X_$(Nr)Zadany AS money) ELSE X_$(Nr)Wyliczony END

--: fn_ANG_Skl
-- The value that was set (@War 0) or computed for a component of a contract.
CREATE FUNCTION dbo.fn_ANG_Skl (@War int, @NazwaPola varchar(65), @X_IUmowy int) RETURNS money AS
BEGIN
  DECLARE @Component int, @Value money
  IF $(KeepsOwn, Skladnik)
    SELECT @Component = MAX(X_I) FROM $(Own).Skladnik S WITH (NOLOCK) WHERE Nazwa = @NazwaPola
  ELSE
    SELECT @Component = MAX(X_I) FROM $(Common).Skladnik S WITH (NOLOCK) WHERE Nazwa = @NazwaPola
  SELECT @Value = CASE @Component
    $(Slot, 01)
    $(Slot, 02)
    $(Slot, 03)
    $(Slot, 04)
    $(Slot, 05)
    $(Slot, 06)
    $(Slot, 07)
    $(Slot, 08)
    $(Slot, 09)
    $(Slot, 10)
    $(Slot, 11)
    $(Slot, 12)
    $(Slot, 13)
    $(Slot, 14)
    $(Slot, 15)
    $(Slot, 16)
    $(Slot, 17)
    $(Slot, 18)
    $(Slot, 19)
    $(Slot, 20)
  END
  FROM UMPRACA WHERE X_I = @X_IUmowy
  RETURN ISNULL(@Value, 0)
END

--: AddSlotLine, Place, Nr
SELECT @Text = @Text + $(NewLine) + '- ' + ISNULL(S.Nazwa, '') + ': '
             + CAST(ISNULL(U.X_$(Nr)Wyliczony, 0) AS varchar(30)) + ' '
FROM UMPRACA U LEFT JOIN $($(Place)).Skladnik S ON S.X_I = U.X_ISkl$(Nr)
WHERE U.X_I = @X_I AND U.X_ISkl$(Nr) > 0

--: AddSlotLines, Place
$(AddSlotLine, $(Place), 01)
$(AddSlotLine, $(Place), 02)
$(AddSlotLine, $(Place), 03)
$(AddSlotLine, $(Place), 04)
$(AddSlotLine, $(Place), 05)
$(AddSlotLine, $(Place), 06)
$(AddSlotLine, $(Place), 07)
$(AddSlotLine, $(Place), 08)
$(AddSlotLine, $(Place), 09)
$(AddSlotLine, $(Place), 10)

--: fn_UP_Wynagr
-- The first ten components of a contract, a line each.
CREATE FUNCTION dbo.fn_UP_Wynagr (@X_I int) RETURNS varchar(1000) AS
BEGIN
  DECLARE @Text varchar(1000)
  SET @Text = ''
  IF $(KeepsOwn, Skladnik)
  BEGIN
    $(AddSlotLines, Own)
    RETURN @Text
  END
  $(AddSlotLines, Common)
  RETURN @Text
END

--: fn_ANG_Zatr
-- What an employment counts for on a day: as a person (@Etat 0) or by the fraction of its contract. With @Zatr 1
-- only on its first day, with -1 only on its last.
CREATE FUNCTION dbo.fn_ANG_Zatr (@Zatr int, @Etat int, @X_IHistorii int, @Dzien int, @Mies int, @Rok int)
RETURNS float AS
BEGIN
  $(FindDay)
  RETURN ISNULL((SELECT TOP 1 CASE WHEN ISNULL(U.Etat_mianownik, 0) = 0 THEN 0
                                   WHEN @Etat = 0 THEN 1
                                   ELSE CAST(U.Etat_licznik AS float) / U.Etat_mianownik END
                 FROM HISTORIA H JOIN UMPRACA U ON U.X_IAktZatrudnienie = H.X_I
                 WHERE H.X_I = @X_IHistorii AND $(OpenPeriodHolds, U.OkresOd, U.OkresDo, @Day, @Day)
                   AND (@Zatr = 0 OR @Zatr = 1 AND H.[Od] = @Day OR @Zatr = -1 AND H.[Do] = @Day)
                 ORDER BY U.X_I DESC), 0)
END

--: fn_ANG_SrZatr
-- The same for a month: the average over its days, but who came or went counts whole.
CREATE FUNCTION dbo.fn_ANG_SrZatr (@Zatr int, @Etat int, @X_IHistorii int, @Mies int, @Rok int) RETURNS float AS
BEGIN
  DECLARE @Length int, @Sum float
  SET @Length = DAY(dbo.fn_EDate(@Mies, @Rok))
  SELECT @Sum = SUM(dbo.fn_ANG_Zatr(@Zatr, @Etat, @X_IHistorii, Nr, @Mies, @Rok))
  FROM $(Numbers)
  WHERE Nr <= @Length
  RETURN ISNULL(CASE WHEN @Zatr IN (1, -1) THEN @Sum ELSE @Sum / @Length END, 0)
END

-- ===== The organisation

--: UnitOnDate, Unit
-- The row of DZIAL that the history of the employment names for a date; without one, the present unit.
CREATE FUNCTION dbo.fn_X_I$(Unit) (@X_IHistorii int, @Data datetime) RETURNS int AS
BEGIN
  DECLARE @Recorded varchar(256)
  IF @Data > 0
    SELECT TOP 1 @Recorded = [Value] FROM FIELDHIST
    WHERE X_TableName = 'HISTORIA' AND X_FieldName = 'X_I$(Unit)' AND X_IRec = @X_IHistorii
      AND ([Od] IS NULL OR [Od] <= @Data) AND ([Do] IS NULL OR @Data <= [Do])
    ORDER BY X_I DESC
  IF CAST(@Recorded AS int) > 0 RETURN CAST(@Recorded AS int)
  RETURN (SELECT X_I$(Unit) FROM HISTORIA WHERE X_I = @X_IHistorii)
END

--: PlaceOfUnitOnDate, Unit
-- Where that unit stands in the tree of units.
CREATE FUNCTION dbo.fn_X_J$(Unit) (@X_IHistorii int, @Data datetime) RETURNS int AS
BEGIN
  DECLARE @Unit int
  SET @Unit = dbo.fn_X_I$(Unit)(@X_IHistorii, @Data)
  RETURN (SELECT X_J FROM DZIAL WHERE X_I = @Unit)
END

--: fn_X_IDzial
$(UnitOnDate, Dzial)
--: fn_X_JDzial
$(PlaceOfUnitOnDate, Dzial)
--: fn_X_IOddzial
$(UnitOnDate, Oddzial)
--: fn_X_JOddzial
$(PlaceOfUnitOnDate, Oddzial)
--: fn_X_IZespol
$(UnitOnDate, Zespol)
--: fn_X_JZespol
$(PlaceOfUnitOnDate, Zespol)
--: fn_X_IJednostka
$(UnitOnDate, Jednostka)
--: fn_X_JJednostka
$(PlaceOfUnitOnDate, Jednostka)

--: CurrentEmployment
HISTORIA WHERE X_IPracownik = @Person AND AktZatrudnienie = 1 AND X_Default = 1

--: fn_Przelozony
-- The employee (@poziom 0), their superior, or (2) that one's superior, written as @mod asks. Who has no superior
-- answers to the head of the department.
CREATE FUNCTION dbo.fn_Przelozony (@X_IHistorii int, @poziom int, @mod int) RETURNS varchar(125) AS
BEGIN
  DECLARE @Person int, @Superior int, @Head int, @Steps int
  DECLARE @Role varchar(30), @Genitive varchar(30), @Name varchar(71), @Email varchar(51)
  SELECT @Role = '', @Genitive = '', @Name = '', @Email = ''
  SET @Steps = CASE @poziom WHEN 0 THEN 0 WHEN 2 THEN 2 ELSE 1 END
  IF @Steps = 0
    SELECT @Person = X_IPracownik, @Role = 'pracownik', @Genitive = 'pracownika'
    FROM HISTORIA WHERE X_I = @X_IHistorii AND X_IPracownik > 0

  WHILE @Steps > 0
  BEGIN
    SELECT @Superior = 0, @Head = 0
    SELECT @Superior = ISNULL(H.X_IPrzelozony, 0), @Head = ISNULL(D.X_IPracownika, 0)
    FROM HISTORIA H LEFT JOIN DZIAL D ON D.X_I = H.X_IDzial
    WHERE H.X_I = @X_IHistorii
    IF @Superior <= 0 AND @Head <= 0 BREAK
    SET @Person = CASE WHEN @Superior > 0 THEN @Superior ELSE @Head END
    SET @Role = RTRIM(CASE WHEN @Superior > 0 THEN 'przełożony ' ELSE 'kierownik działu ' END + @Genitive)
    SET @Genitive = RTRIM(CASE WHEN @Superior > 0 THEN 'przełożonego ' ELSE 'kierownika działu ' END + @Genitive)
    SET @X_IHistorii = (SELECT MAX(X_I) FROM $(CurrentEmployment))
    SET @Steps = @Steps - 1
  END

  SELECT @Name = ISNULL(Nazwisko, '') + ' ' + ISNULL(Imie, '') FROM PRACOWNK WHERE X_I = @Person
  SELECT @Email = ISNULL(Email_sluzb, '') FROM $(CurrentEmployment)
  IF @Email = ''
    SELECT @Email = ISNULL(K_E_mail, '') FROM ADRES WHERE X_IPracownik = @Person
  RETURN CASE @mod WHEN 0 THEN @Email
                   WHEN 1 THEN @Name
                   WHEN 2 THEN @Role
                   WHEN 3 THEN @Genitive
                   WHEN 4 THEN @Name + ' (' + @Email + ')'
                   WHEN 5 THEN @Name + ' (' + @Role + ')'
                   WHEN 6 THEN @Genitive + ' (' + @Name + ')'
                   WHEN 7 THEN @Genitive + ' (' + @Email + ')'
                   ELSE '' END
END
