import { json, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { RelatedContent } from './related-content';

export class GlossaryTerm extends record(
  'glossary-term',
  {
    term: string,
    definition: string,
    audioUrl: string,
    definitionSuggestions: json<readonly string[]>(),
  },
  { extends: RelatedContent },
) {
  /** The letter under which the glossary lists the term. */
  get sortAlphabet(): string | undefined {
    return this.term?.[0];
  }
}
