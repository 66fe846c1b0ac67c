import type { Run } from '@core/tasks/run';
import { type Validations, validations } from '@core/validation/validations';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { releaseNoteRules, type ReleaseNote } from '@records/content/release-note';
import { draftOf } from '@ui/forms/draft';

const FIELDS = [
  'headline',
  'description',
  'scopes',
  'releasedOn',
  'isPublished',
  'excludeFromNotifications',
] as const;

export class ReleaseNoteDraft extends draftOf('release-note', FIELDS, {
  from: ({ note }: { note?: ReleaseNote }) => note,
  defaults: () => ({ scopes: [], isPublished: false, excludeFromNotifications: false }),
}) {
  readonly isNew = !this.props.note;
  readonly validations: Validations = validations(this, () => releaseNoteRules(this));

  save(): Run<ReleaseNote> {
    const note = this.props.note ?? this.use(Store).create('release-note');

    return saveValidValues(note, this.changesTo(note));
  }
}
