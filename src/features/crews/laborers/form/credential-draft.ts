import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { draftOf } from '@ui/forms/draft';

interface Props {
  credential?: RecordOf<'user-credential'>;
  userCredentialClassificationId?: string;
}

export class CredentialDraft extends draftOf(
  'user-credential',
  ['userCredentialClassificationId', 'issuedOn', 'expiresOn'],
  {
    from: ({ credential, userCredentialClassificationId }: Props) =>
      credential ?? { userCredentialClassificationId },
  },
) {
  credential = this.props.credential;

  readonly validations: Validations = validations(this, () => ({
    expiresOn: validates.inline(
      () =>
        !this.issuedOn ||
        !this.expiresOn ||
        this.issuedOn <= this.expiresOn ||
        'It cannot expire before it was issued.',
    ),
  }));

  get name(): string {
    return (
      this.use(Store).peek('user-credential-classification', this.userCredentialClassificationId)?.name ??
      'Credential'
    );
  }

  *saveFor(user: RecordOf<'user'>): Flow {
    const credential = this.credential ?? this.use(Store).create('user-credential', { user });

    this.credential = yield* saveValidValues(credential, this.changesTo(credential));
  }
}
