-- Days and hours of work cards, summed over a month or more. src/main/server_objects/script_book.h explains the
-- form of this file; server_work_card_days.sql holds the pieces that are not here.

--: CardVariables
-- The buffers of one month, and the days of it that are counted.
DECLARE @NDP varbinary(62), @NGP varbinary(62), @DP varbinary(62), @First int, @Last int

--: WholeMonth
SELECT @First = 1, @Last = DAY(dbo.fn_EDate(@Mies, @Rok))

--: ReadCard, Norm, LastTested
-- When the buffer Norm is empty from @First to LastTested, the norms come from the newest card of the month that
-- names the employment's calendar, whosever it is.
SELECT @NDP = NULL, @NGP = NULL, @DP = NULL
SELECT @NDP = NDP, @NGP = NGP, @DP = DP FROM $(OwnCard)
IF ISNULL((SELECT SUM($(DayValue, $(Norm), Nr))
           FROM $(Numbers)
           WHERE Nr BETWEEN @First AND $(LastTested)), 0) = 0
  SELECT TOP 1 @NDP = K.NDP, @NGP = K.NGP
  FROM HISTORIA H WITH (NOLOCK) JOIN NKART_PR K WITH (NOLOCK) ON K.X_I_KALENDARZA = H.X_IKalendarz
  WHERE H.X_I = @X_IHistorii AND K.ROK = @Rok AND K.MIESIAC = @Mies
  ORDER BY K.X_I DESC

--: DaysOfClass
-- The days whose nominal kind is @NumNDP. 10 stands for all holidays, 20 for all free days, 30 for all days of
-- work, and 0 for every day that has a kind.
(SELECT Nr, $(DayValue, @NDP, Nr) AS Kind
 FROM $(Numbers)
 WHERE Nr BETWEEN @First AND @Last) CardDays
WHERE (@NumNDP = 0 AND Kind > 0
       OR @NumNDP > 0 AND Kind = @NumNDP
       OR @NumNDP = 10 AND Kind IN (1, 13)
       OR @NumNDP = 20 AND Kind IN (2, 23)
       OR @NumNDP = 30 AND Kind IN (3, 31, 32))

--: CheckAbsences
SET @Szczeg = CASE WHEN @NumDP < 100 THEN 0 ELSE 1 END
SET @Check = dbo.fn_KP_CheckNieobExt(@NumDP, @Szczeg, @X_IHistorii, @Mies, @Rok)

--: DayHasCode
-- Either @NumDP is the day's absence, or it has none and the card says @NumDP. Written so that the absence,
-- which is costly, is asked for once.
CASE WHEN @Check = 1 THEN dbo.fn_KP_IsNieobExt(@Szczeg, @X_IHistorii, Nr, @Mies, @Rok) ELSE 0 END
  IN (NULLIF(@NumDP, 0),
      CASE WHEN $(DayValue, @DP, Nr) = @NumDP THEN 0 END)

-- ===== Days of one code

--: fn_KP_SumDP
-- The days of a month with the code @NumDP; -1 counts every day, 200 the days of remote work.
CREATE FUNCTION dbo.fn_KP_SumDP (@NumDP int, @NumNDP int, @X_IHistorii int, @Mies int, @Rok int)
RETURNS float AS
BEGIN
  $(CardVariables)
  DECLARE @Szczeg int, @Check bit
  $(WholeMonth)
  $(ReadCard, @NDP, @Last)
  $(CheckAbsences)
  RETURN (SELECT COUNT(*)
          FROM $(DaysOfClass)
            AND (@NumDP = -1
                 OR $(DayHasCode)
                 OR CASE WHEN @NumDP = 200 AND $(DayValue, @DP, Nr) = 2
                         THEN dbo.fn_KP_IsPZ(@X_IHistorii, Nr, @Mies, @Rok) END = 1))
END

--: fn_KP_SumDPx
-- The same from one date to another, without remote work.
CREATE FUNCTION dbo.fn_KP_SumDPx (@NumDP int, @NumNDP int, @X_IHistorii int, @Od datetime, @Do datetime)
RETURNS float AS
BEGIN
  $(CardVariables)
  DECLARE @Szczeg int, @Check bit, @Mies int, @Rok int, @Count int
  SET @Count = 0
  WHILE DATEDIFF(d, @Od, @Do) >= 0
  BEGIN
    SELECT @First = DAY(@Od), @Mies = MONTH(@Od), @Rok = YEAR(@Od)
    SET @Last = DAY(dbo.fn_Min_Date(dbo.fn_EDate(@Mies, @Rok), @Do))
    $(ReadCard, @NDP, @First)
    $(CheckAbsences)
    SET @Count = @Count + (SELECT COUNT(*)
                           FROM $(DaysOfClass)
                             AND (@NumDP = -1 OR $(DayHasCode)))
    SET @Od = DATEADD(m, 1, dbo.fn_BDate(@Mies, @Rok))
  END
  RETURN @Count
END

--: fn_KP_SumDGP
-- The nominal hours of the days with the code @NumDP. A day with leave by the hour counts with those hours.
CREATE FUNCTION dbo.fn_KP_SumDGP (@NumDP int, @NumNDP int, @X_IHistorii int, @Mies int, @Rok int)
RETURNS float AS
BEGIN
  $(CardVariables)
  DECLARE @Szczeg int, @Check bit, @Minutes float
  $(WholeMonth)
  $(ReadCard, @NDP, @Last)
  $(CheckAbsences)
  SELECT @Minutes = SUM(CASE WHEN HourlyLeave <> 0 THEN ROUND(HourlyLeave * 60, 0)
                             WHEN $(DayHasCode)
                             THEN $(DayValue, @NGP, Nr) ELSE 0 END)
  FROM (SELECT Nr,
               CASE WHEN @Check = 1 THEN dbo.fn_KP_GUrl(@NumDP, @X_IHistorii, Nr, @Mies, @Rok) END AS HourlyLeave
        FROM $(DaysOfClass)) ClassDays
  RETURN ISNULL(@Minutes, 0) / 60
END

-- ===== Hours of a card's row

--: PresentDays
-- The minutes of @X_G on the days of the month that have no absence.
(SELECT Nr, $(DayValue, @X_G, Nr) AS Worked
 FROM $(Numbers)) PositionDays
WHERE Nr <= @Last AND Worked <> 0
  AND CASE WHEN @Check = 1 THEN dbo.fn_KP_IsNieob(@X_IHistorii, Nr, @Mies, @Rok) ELSE 0 END = 0

--: CheckAnyAbsence
DECLARE @Last int, @Check bit
SELECT @Last = DAY(dbo.fn_EDate(@Mies, @Rok)), @Check = dbo.fn_KP_CheckNieobExt(0, 0, @X_IHistorii, @Mies, @Rok)

--: fn_KP_XS
-- Minutes, unlike all the others; @X_I is a row of POZKART.
CREATE FUNCTION dbo.fn_KP_XS (@X_I int) RETURNS int AS
BEGIN
  DECLARE @X_G varbinary(62), @X_IHistorii int, @Mies int, @Rok int
  SELECT @X_G = P.X_G, @X_IHistorii = K.X_I_HISTORII, @Mies = K.MIESIAC, @Rok = K.ROK
  FROM POZKART P WITH (NOLOCK) JOIN NKART_PR K WITH (NOLOCK) ON K.X_I = P.X_I_KARTY
  WHERE P.X_I = @X_I
  $(CheckAnyAbsence)
  RETURN (SELECT ISNULL(SUM(Worked), 0)
          FROM $(PresentDays))
END

--: fn_KP_SumGP
-- The hours of the row @NumGodz: all with @Dod 0, else only those with its sign. A correction card has no days,
-- only totals.
CREATE FUNCTION dbo.fn_KP_SumGP (@NumGodz int, @Dod int, @X_IHistorii int, @Mies int, @Rok int)
RETURNS float AS
BEGIN
  DECLARE @X_G varbinary(62), @DP varbinary(62), @Correction bit, @Minutes float
  SELECT @X_G = P.X_G, @Minutes = P.X_S, @DP = K.DP, @Correction = K.KOREKTA
  FROM $(OwnPosition) AND K.X_I_KALENDARZA IS NOT NULL
  IF @X_G IS NOT NULL AND ISNULL(@Correction, 0) = 0
  BEGIN
    $(CheckAnyAbsence)
    SELECT @Minutes = SUM(Worked)
    FROM $(PresentDays)
      AND $(DayValue, @DP, Nr) IN (1, 2, 3)
      AND (@Dod = 0 OR SIGN(@Dod) = SIGN(Worked))
  END
  RETURN ISNULL(@Minutes, 0) / 60
END

--: CardsUpToMonth
NKART_PR K WITH (NOLOCK)
WHERE K.X_I_HISTORII = @X_IHistorii AND (K.ROK < @Rok OR K.ROK = @Rok AND K.MIESIAC <= @Mies)

--: fn_KP_NarGP
-- The hours of the row @NumGodz on all cards up to a month.
CREATE FUNCTION dbo.fn_KP_NarGP (@NumGodz int, @X_IHistorii int, @Mies int, @Rok int) RETURNS float AS
BEGIN
  RETURN (SELECT ISNULL(SUM(dbo.fn_KP_SumGP(@NumGodz, 0, @X_IHistorii, K.MIESIAC, K.ROK)), 0)
          FROM $(CardsUpToMonth))
END

--: OvertimeUpToMonth, Name, Columns
-- @NumGodz 102 is overtime at 50%, 103 at 100%.
CREATE FUNCTION dbo.$(Name) (@NumGodz int, @X_IHistorii int, @Mies int, @Rok int) RETURNS float AS
BEGIN
  DECLARE @Minutes float
  SELECT @Minutes = SUM(CASE @NumGodz WHEN 102 THEN K.$(Columns)_50 WHEN 103 THEN K.$(Columns)_100 END)
  FROM $(CardsUpToMonth)
  RETURN ISNULL(@Minutes, 0) / 60
END

--: fn_KP_NarGZ
-- Overtime that was paid.
$(OvertimeUpToMonth, fn_KP_NarGZ, ZAPL)

--: fn_KP_NarGB
-- Overtime that was given back as time off.
$(OvertimeUpToMonth, fn_KP_NarGB, ODD)

-- ===== Norms

--: fn_KP_SumNDP
CREATE FUNCTION dbo.fn_KP_SumNDP (@NumNDP int, @X_IHistorii int, @Mies int, @Rok int) RETURNS float AS
BEGIN
  RETURN dbo.fn_KP_SumDP(-1, @NumNDP, @X_IHistorii, @Mies, @Rok)
END

--: fn_KP_SumNGP
CREATE FUNCTION dbo.fn_KP_SumNGP (@X_IHistorii int, @Mies int, @Rok int) RETURNS float AS
BEGIN
  $(CardVariables)
  DECLARE @Minutes float
  $(WholeMonth)
  $(ReadCard, @NGP, @Last)
  SELECT @Minutes = SUM($(DayValue, @NGP, Nr))
  FROM $(Numbers)
  WHERE Nr <= @Last
  RETURN ISNULL(@Minutes, 0) / 60
END

--: fn_KP_SumKal
-- Of a calendar's month: the hours of work (@What 0), or the number of its days of work (1), free days (2) or
-- holidays (3). A calendar holds the minutes of each day, and 9999 for a holiday.
CREATE FUNCTION [dbo].[fn_KP_SumKal] (@X_IKalendarza int, @Mies int, @Rok int, @What int) RETURNS float AS
BEGIN
  DECLARE @Month varbinary(62), @Last int, @Minutes float
  SET @Last = DAY(dbo.fn_EDate(@Mies, @Rok))
  SELECT @Month = CASE @Mies WHEN 1 THEN STYCZEN WHEN 2 THEN LUTY WHEN 3 THEN MARZEC WHEN 4 THEN KWIECIEN
                             WHEN 5 THEN MAJ WHEN 6 THEN CZERWIEC WHEN 7 THEN LIPIEC WHEN 8 THEN SIERPIEN
                             WHEN 9 THEN WRZESIEN WHEN 10 THEN PAZDZIERNIK WHEN 11 THEN LISTOPAD
                             WHEN 12 THEN GRUDZIEN END
  FROM LATA_KAL WITH (NOLOCK)
  WHERE X_I_KALENDARZA = @X_IKalendarza AND ROK = @Rok
  SELECT @Minutes = SUM(CASE WHEN @What = 0 THEN Planned ELSE 60 END)
  FROM (SELECT $(DayValue, @Month, Nr) AS Planned
        FROM $(Numbers)
        WHERE Nr <= @Last) CalendarDays
  WHERE @What IN (0, 1) AND Planned NOT IN (0, 9999)
     OR @What = 2 AND Planned = 0
     OR @What = 3 AND Planned = 9999
  RETURN ISNULL(@Minutes, 0) / 60
END
