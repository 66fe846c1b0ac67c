import { belongsTo } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { lightCopy } from '@data/records/record';

export class TrailerSummaryTrailer extends lightCopy(
  'trailer-summary',
  'trailer',
  ['number', 'kind', 'createdAt'],
  {
    trailerClassification: belongsTo('trailer-classification', { sync: true }),
    tractor: belongsTo('tractor', { sync: true }),
    trucker: belongsTo('trucker', { sync: true }),
  },
) {
  get broker(): RecordOf<'trailer-summary.broker'> | null {
    return this.trucker?.broker ?? null;
  }

  /**
   * Returns true if the branch's summary counts this trailer. It needs a classification, and a trucker that the branch manages.
   */
  isSummarizedFor(branchId: string): boolean {
    return Boolean(
      this.trailerClassificationId && this.trucker?.isManaged && this.trucker.brokerId === branchId,
    );
  }
}

export class TrailerSummaryTrucker extends lightCopy(
  'trailer-summary',
  'trucker',
  ['companyName', 'isManaged'],
  {
    broker: belongsTo('broker', { sync: true }),
  },
) {}

export class TrailerSummaryBroker extends lightCopy('trailer-summary', 'broker') {}

export class TrailerSummaryTractor extends lightCopy('trailer-summary', 'tractor', [
  'number',
  'plateNumber',
]) {}

export class TrailerSummaryTrailerClassification extends lightCopy(
  'trailer-summary',
  'trailer-classification',
  ['name', 'abbreviation'],
) {}
