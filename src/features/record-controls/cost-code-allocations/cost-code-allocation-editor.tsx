import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { Store } from '@data/store/store';
import { whyUnable } from '@lib/hauling/who-can-work';
import { uniqBy } from '@lib/lists/uniq';
import { formatPercentage } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';
import { RecordSelect } from '@ui/selects/record-select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';
import { AllocationDetail } from './allocation-detail';
import type { CostCodeAllocationForm, Detail } from './cost-code-allocation-form';

type CostCode = RecordOf<'cost-code'>;

interface Props {
  /** The forms to edit together. Each new share goes to all of them. */
  forms: readonly CostCodeAllocationForm[];
  /** The plan's cost codes. If there are none, the user can search those of the customer. */
  costCodes?: readonly CostCode[];
  customerId?: Maybe<string>;
  totalDurationMinutes?: number;
}

const hasShare = (form: CostCodeAllocationForm, { costCodeId, percentage }: Detail) =>
  form.details.some((detail) => detail.costCodeId === costCodeId && detail.percentage === percentage);

export const CostCodeAllocationEditor = observer(function CostCodeAllocationEditor(props: Props) {
  const { forms, costCodes = [], customerId, totalDurationMinutes } = props;
  const store = useService(Store);

  const details = uniqBy(
    forms.flatMap((form) => form.details),
    'costCodeId',
  );
  // Leaves out a cost code only if no form can take it: each has it already, or is full.
  const leftOut = details
    .map((detail) => detail.costCodeId)
    .filter((id) =>
      forms.every(
        (form) => form.percentageTotal >= 1 || form.details.some((detail) => detail.costCodeId === id),
      ),
    );
  const incomplete = forms.find((form) => form.details.length > 0 && !form.isValid);

  const search = useServerSearch(
    (q) =>
      store.query('cost-code', {
        filter: { q, customer: customerId, 'is-active': true, 'not-id': leftOut.join(',') || undefined },
        sort: 'code',
      }),
    { minLength: 1, loadsAll: false },
  );
  const choices =
    costCodes.length > 0 ? { records: costCodes.filter(({ id }) => !leftOut.includes(id)) } : search;

  /** Adds the code where a share is left. If all forms are full, each of them gets it, so that the user can divide them anew. */
  function addCode(id: string) {
    const open = forms.filter((form) => form.percentageTotal < 1);
    for (const form of open.length > 0 ? open : forms) form.addSelectedCostCodeToDetails(id);
  }

  return (
    <div className="flex flex-col gap-3">
      <ul className="flex flex-col gap-2 empty:hidden">
        {details.map((detail) => (
          <AllocationDetail
            key={detail.costCodeId}
            costCodeId={detail.costCodeId}
            share={forms.every((form) => hasShare(form, detail)) ? detail.percentage : undefined}
            totalDurationMinutes={totalDurationMinutes}
            onChange={(percent) =>
              forms.forEach((form) => form.updateDetailPercentage(detail.costCodeId, percent))
            }
            onRemove={() => forms.forEach((form) => form.removeDetail(detail.costCodeId))}
          />
        ))}
      </ul>

      <RecordSelect<CostCode>
        {...choices}
        label="Add a cost code"
        isLabelHidden
        blankLabel="Add a cost code"
        labelOf="label"
        descriptionOf={whyUnable}
        value={null}
        onChange={({ id }) => addCode(id)}
        warning={
          incomplete && `The shares add up to ${formatPercentage(incomplete.percentageTotal)}, not 100%.`
        }
      />
    </div>
  );
});
