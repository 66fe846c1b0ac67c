import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { isEmptyObject } from '@lib/values/objects';
import { draftOf } from '@ui/forms/draft';
import type { Objective } from '../tree/objective-tree';

interface Props {
  interest?: RecordOf<'objective-stakeholder-classification'>;
  /** If true, saving creates a new record, and `interest` stays as it is. */
  isCopy?: boolean;
}

/** The part of an objective's form that says how much the objective concerns a group of stakeholders. */
export class InterestDraft extends draftOf(
  'objective-stakeholder-classification',
  ['stakeholderClassificationId', 'interestDegree'],
  { from: ({ interest }: Props) => interest },
) {
  saved = this.props.isCopy ? undefined : this.props.interest;

  readonly validations: Validations = validations(this, () => ({
    stakeholderClassificationId: validates.inline(
      () => Boolean(this.stakeholderClassificationId) || 'Required',
    ),
    interestDegree: validates.inline(() => {
      if (this.interestDegree === undefined) return 'Required';
      const degree = this.interestDegree ?? 0;
      return (degree > 0 && degree <= 1) || 'Value must be between 0 and 1';
    }),
  }));

  *saveFor(objective: Objective): Flow {
    const interest =
      this.saved ?? this.use(Store).create('objective-stakeholder-classification', { objective });
    const changes = this.changesTo(interest);
    if (interest.isNew || !isEmptyObject(changes)) this.saved = yield* saveValidValues(interest, changes);
  }
}
