import { tracked } from '@core/reactive/tracked';
import type { Run } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { type Company, ownedBy } from '@features/management/companies/company';
import { isPresent } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { Newsletter } from '@records/content/newsletter';
import { draftOf } from '@ui/forms/draft';
import { publicationValues } from './publication';

interface Props {
  newsletter?: Newsletter;
  /** The organization that writes a new newsletter. */
  author?: Company;
}

const FIELDS = [
  'summary',
  'body',
  'userScopes',
  'notifyViaTxt',
  'excludeFromNotifications',
  'isPublic',
] as const;

/** Holds what the user edits. If the server refuses a publication, the newsletter is as before, but the typed text stays. */
export class NewsletterDraft extends draftOf('newsletter', FIELDS, {
  from: ({ newsletter }: Props) => newsletter,
  defaults: () => ({ userScopes: [], notifyViaTxt: false, excludeFromNotifications: false, isPublic: false }),
}) {
  /** The day picked in "Schedule Publication". */
  @tracked accessor day: string | undefined;

  readonly isNew = !this.props.newsletter;
  readonly validations: Validations = validations(this, () => ({ body: validates.presence() }));

  get isValidToPublish(): boolean {
    return isPresent(this.body) && this.userScopes.length > 0;
  }

  save(action: string | undefined): Run<Newsletter> {
    const { newsletter, author } = this.props;
    const record = newsletter ?? this.use(Store).create('newsletter', author && ownedBy(author));
    const publication = publicationValues(action, { now: this.use(Clock).now(), day: this.day });

    return saveValidValues(record, { ...this.changesTo(record), ...publication });
  }
}
