import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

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
