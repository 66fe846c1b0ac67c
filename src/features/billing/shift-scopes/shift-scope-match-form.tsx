import { tracked } from '@core/reactive/tracked';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { formatPrice } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { agreementName } from '@records/rates/agreement-name';
import { CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { Form } from '@ui/forms/form';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { ServerValue } from './server-value';

const SETTLING_MS = 1000;
const UNIT_INCLUDES =
  'service-type-unit-of-measure,service-type-unit-of-measure.service-type,service-type-unit-of-measure.unit-of-measure';

interface Props {
  tenderId: string;
  /** The tender's trucker or customer, whose agreements are offered. */
  organizationId: Maybe<string>;
  perspective: 'truckers' | 'customers';
}

class MatchQuestion extends ViewState<Props> {
  @tracked accessor rateAgreementId: string | null = null;
  @tracked accessor rateId: string | null = null;
  @tracked accessor match: RecordOf<'shift-scope-match'> | undefined;

  readonly validations: Validations = validations(this, () => ({
    rateId: validates.presence({ description: 'Rate' }),
  }));

  readonly setRateAgreement = (id: string): void => {
    this.rateAgreementId = id;
    this.setRate(null);
  };

  readonly setRate = (id: string | null): void => {
    this.rateId = id;
    this.match = undefined;
  };

  *save(): Flow {
    const store = this.use(Store);

    this.match = undefined;

    // A link to a tender has to name its kind.
    const tenderModelName = this.props.perspective === 'truckers' ? 'broker-tender' : 'customer-tender';

    this.match = yield* saveValues(
      store.create('shift-scope-match', {
        rateId: this.rateId,
        tenderId: this.props.tenderId,
        tenderModelName,
      }),
    );
  }
}

/** Asks the server whether a rate applies to a tender, and why. Put it in a card. */
export const ShiftScopeMatchForm = observer(function ShiftScopeMatchForm(props: Props) {
  const queryAll = useService(QueryAll);
  const question = useViewState(MatchQuestion, props);
  const form = useForm({ model: question });
  const { match } = question;

  const { current: agreements } = useComputedTask(
    [props.organizationId, props.perspective],
    function* ([id, perspective]) {
      if (!id) return [];
      yield* sleep(SETTLING_MS);

      const party = perspective === 'truckers' ? { seller: `Trucker|${id}` } : { buyer: `Customer|${id}` };

      return yield* queryAll.perform('rate-agreement', { filter: { status: 'active', ...party } });
    },
  );

  const { current: rates } = useComputedTask(question.rateAgreementId, function* (id) {
    if (!id) return [];
    yield* sleep(SETTLING_MS);

    return yield* queryAll.perform('rate', { filter: { 'rate-agreement': id }, include: UNIT_INCLUDES });
  });

  return (
    <>
      <CardBody>
        <Form form={form} label="Rate match" submitLabel="Check" submittingLabel="Checking">
          <FormGrid>
            <Select<string>
              {...form.field('rateAgreementId', { label: 'Rate Agreement' })}
              {...loadingProps(agreements)}
              onChange={question.setRateAgreement}
              options={idOptions(agreements.value ?? [], agreementName)}
            />
            <Select<string>
              {...form.field('rateId', { label: 'Rate' })}
              {...loadingProps(rates)}
              picksOnlyOption
              onChange={question.setRate}
              options={idOptions(rates.value ?? [], (rate) =>
                joinPresent(
                  [rate.name, rate.serviceTypeUnitOfMeasure?.label, formatPrice(rate.pricePerUnit)],
                  ' · ',
                ),
              )}
            />
          </FormGrid>
        </Form>
      </CardBody>
      {match &&
        (
          [
            ['Matches', match.matches],
            ['Summary', match.matchSummary],
            ['Details', match.matchDetails],
          ] as const
        ).map(([label, value]) => (
          <CardRow key={label} label={label}>
            <ServerValue value={value} />
          </CardRow>
        ))}
    </>
  );
});
