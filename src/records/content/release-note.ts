import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, day, list, string, set } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { RelatedContent } from './related-content';

export class ReleaseNote extends record(
  'release-note',
  {
    headline: string,
    description: string,
    descriptionCondensed: string,
    releasedOn: day,
    isPublished: boolean({ default: false }),
    isArchived: boolean({ default: false }),
    excludeFromNotifications: boolean({ default: false }),
    /** The groups of users who see the note, such as "TruckerMembership:manager". */
    scopes: set<string>(),
    suggestedHeadlines: list<string>(),
    glossaryTermSuggestions: list<string>(),
    hasNavigationInstructionsGuess: boolean({ default: false }),
    audioUrl: string,
    createdAt: dateTime({ readOnly: true }),
    createdBy: belongsTo('user'),
  },
  { extends: RelatedContent },
) {
  @lazy get validations(): Validations {
    return validations(this, () => releaseNoteRules(this));
  }
}

export function releaseNoteRules({ isPublished }: { isPublished: boolean }) {
  return {
    headline: validates.presence(),
    releasedOn: isPublished && validates.presence({ message: 'Released on must be present if published' }),
  };
}
