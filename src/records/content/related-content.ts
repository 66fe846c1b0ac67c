import { number } from '@core/store/fields';
import { record } from '@data/records/record';

/** A text to which an answer of the assistant can refer. */
export class RelatedContent extends record(
  'related-content',
  {
    /** Filled when it is asked for by similar text. */
    similarity: number({ readOnly: true }),
  },
  { abstract: true },
) {}
