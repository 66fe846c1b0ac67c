import { number } from '@core/store/fields';
import { record } from '@data/records/record';

/** A text that an answer of the assistant can cite. */
export class RelatedContent extends record(
  'related-content',
  {
    /** How well the content matches the text of a search. Blank if it was not found by a search. */
    similarity: number({ readOnly: true }),
  },
  { abstract: true },
) {}
