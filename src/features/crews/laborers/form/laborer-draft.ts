import { isSameValue } from '@core/reactive/is-same-value';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { saveValidValues, saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { tellOfComingWork } from '@features/crews/schedules/tell-of-coming-work';
import { randomId } from '@lib/text/random-id';
import { compact, isBlank, type Maybe } from '@lib/values/presence';
import { draftOf } from '@ui/forms/draft';

type Laborer = RecordOf<'laborer'>;

interface Props {
  /** Load the laborer with `business-unit-laborers`. */
  laborer?: Laborer;
}

function unitIdsOf(laborer: Maybe<Laborer>): readonly string[] {
  return compact(laborer?.businessUnitLaborers.filter(isListed).map((link) => link.businessUnitId) ?? []);
}

/** A classification of a person, and the business units in which they do that work. */
export class LaborerDraft extends draftOf(
  'laborer',
  ['laborClassificationId', 'craftClassId', 'nickname', 'externalLaborerId', 'isActive'],
  {
    from: ({ laborer }: Props) => laborer,
    defaults: () => ({ isActive: true }),
  },
) {
  readonly key = randomId();
  laborer = this.props.laborer;

  /** The business units that the form has shown. A unit that a colleague has added meanwhile is kept. */
  private knownIds = unitIdsOf(this.laborer);
  @tracked accessor businessUnitIds = this.knownIds;

  readonly validations: Validations = validations(this, () => ({
    laborClassificationId: validates.presence({ description: 'Classification' }),
  }));

  /** Saves the laborer. If the server refuses a part, the next try saves only what is missing. */
  *saveFor(user: RecordOf<'user'>, customer: RecordOf<'customer'>): Flow {
    const store = this.use(Store);
    const former = this.laborer ? undefined : yield* this.findFormer(user, customer);
    const laborer = this.laborer ?? former ?? store.create('laborer', { user, organization: customer });
    // Whoever comes back keeps the nickname of their former record, which the form has not shown.
    if ((laborer.isNew || this.props.laborer) && isBlank(this.nickname)) this.nickname = user.name;

    const { isActive, craftClassId = null, externalLaborerId = null } = this;
    const isReturning = former?.isActive === false;
    // Replaces the number and the craft class, too. They may be from last year, and the form does not show them.
    const changes = {
      ...this.changesTo(laborer),
      ...(isReturning && { isActive, craftClassId, externalLaborerId }),
    };
    if (isReturning) this.knownIds = unitIdsOf(former);
    const isPromoted = !laborer.isNew && !former && !!changes.laborClassificationId;
    if (Object.keys(changes).length > 0)
      this.laborer = yield* saveValidValues(laborer, changes, { include: 'business-unit-laborers' });

    yield* this.saveBusinessUnits(laborer);
    if (changes.isActive === false || isPromoted) yield* tellOfComingWork(laborer);
  }

  /** Finds the person's earlier record with this customer. It is used again, because templates and earlier crews refer to it. */
  private *findFormer(user: RecordOf<'user'>, customer: RecordOf<'customer'>): Flow<Laborer | undefined> {
    const laborers = this.use(QueryAll).perform('laborer', {
      filter: { organization: `Customer|${customer.id}`, user: user.id },
      include: 'user,organization,labor-classification,business-unit-laborers',
      only: (each) =>
        each.user === user &&
        each.organization === customer &&
        each.laborClassificationId === this.laborClassificationId,
    });
    const [former] = yield* orIfFailed(laborers, []);

    return former;
  }

  private *saveBusinessUnits(laborer: Laborer): Flow {
    const { knownIds, businessUnitIds } = this;
    if (isSameValue(knownIds, businessUnitIds)) return;

    yield* laborer.reload({ include: 'business-unit-laborers' });
    const links = laborer.businessUnitLaborers.filter(isListed);

    // The new ones come first. If one is refused, the person must not be left without any.
    for (const businessUnitId of businessUnitIds) {
      if (links.some((link) => link.businessUnitId === businessUnitId)) continue;

      yield* saveValues(this.use(Store).create('business-unit-laborer', { laborer, businessUnitId }));
      this.knownIds = [...this.knownIds, businessUnitId];
    }
    for (const link of links) {
      const id = link.businessUnitId ?? '';
      if (knownIds.includes(id) && !businessUnitIds.includes(id)) yield* link.destroyRecord();
    }
  }
}
