import { boolean, dateTime, day, json, list, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks the server on how many days a crew could have paved at a place, by the weather of the past. */
export class SandrelActualStatistic extends record(
  'sandrel-actual-statistic',
  {
    name: string,
    latitude: number,
    longitude: number,
    dateMin: day,
    dateMax: day,
    workDays: list(),
    /** An hour is good for paving if it is at least this warm, and has at most this much rain. */
    hourMinimumTempF: number,
    hourMaximumPrecipIn: number,
    /** A day or night is good for paving if at least this part of its hours is. */
    windowMinimumPavingHourPct: number,
    window: string,
    aggLevel: string,
    calculateResultsBeforeCreate: boolean,

    results: json({ readOnly: true }),
    resultsAt: dateTime({ readOnly: true }),
    createdAt: dateTime({ readOnly: true }),
  },
  { isInquiry: true },
) {}
