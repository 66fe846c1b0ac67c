import { lightCopy } from '@data/records/record';

/** Reloading it refreshes a note's suggestions without touching the note that is being edited. */
export class ReleaseNoteSuggestedHeadlines extends lightCopy(
  'release-note-suggested-headlines',
  'release-note',
  ['suggestedHeadlines'],
) {}
