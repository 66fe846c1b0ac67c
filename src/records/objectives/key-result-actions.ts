import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { lookUp } from '@lib/values/objects';

/** Saving one changes a key result's status. */
export class KeyResultAction extends record(
  'key-result-action',
  { keyResult: belongsTo('key-result') },
  { abstract: true },
) {}

export class KeyResultScrappage extends record('key-result-scrappage', {}, { extends: KeyResultAction }) {}

export class KeyResultUnscrappage extends record(
  'key-result-unscrappage',
  {},
  { extends: KeyResultAction },
) {}

const ACTION_TYPES = { scrapped: 'key-result-scrappage', unscrapped: 'key-result-unscrappage' } as const;

export function getKeyResultActionModelNameFromNewStatus(status: string) {
  return lookUp(ACTION_TYPES, status);
}
