import { lightCopy } from '@data/records/record';

/** The suggested headlines of a release note. You can reload them while the user edits the note. */
export class ReleaseNoteSuggestedHeadlines extends lightCopy(
  'release-note-suggested-headlines',
  'release-note',
  ['suggestedHeadlines'],
) {}
