import { belongsTo, string, boolean, json } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one has the server read the text of a photo. The result is in the response. */
export class Textraction extends record(
  'textraction',
  {
    serviceName: string,
    textractable: belongsTo('textractable', { polymorphic: true }),
    isOk: boolean({ readOnly: true }),
    data: json({ readOnly: true }),
  },
  { isInquiry: true },
) {}
