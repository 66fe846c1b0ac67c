import { belongsTo, string, boolean, json } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks the server to read the text on a photo. The response has the text. */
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
