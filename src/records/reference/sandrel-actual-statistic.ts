import { boolean, dateTime, day, json, list, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks how much of a span of days past weather would have let a crew pave at a place. */
export class SandrelActualStatistic extends record('sandrel-actual-statistic', {
  name: string,
  latitude: number,
  longitude: number,
  dateMin: day,
  dateMax: day,
  workDays: list(),
  /** A paving hour is at least this warm and at most this wet. */
  hourMinimumTempF: number,
  hourMaximumPrecipIn: number,
  /** A window is workable with at least this share of paving hours. */
  windowMinimumPavingHourPct: number,
  window: string,
  aggLevel: string,
  calculateResultsBeforeCreate: boolean,

  results: json({ readOnly: true }),
  resultsAt: dateTime({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
}) {}
