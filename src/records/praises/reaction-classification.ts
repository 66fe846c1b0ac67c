import { string } from '@core/store/fields';
import { record } from '@data/records/record';

/** An emoji that users can add to a praise. */
export class ReactionClassification extends record('reaction-classification', {
  label: string,
  utf8: string,
  externalReference: string,
}) {}
