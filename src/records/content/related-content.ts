import { number } from '@core/store/fields';
import { record } from '@data/records/record';

/** What an answer of the assistant can point to. */
export class RelatedContent extends record(
  'related-content',
  {
    /** Filled when it is asked for by similar text. */
    similarity: number({ readOnly: true }),
  },
  { abstract: true },
) {}
