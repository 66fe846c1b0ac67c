import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { lineupLabel } from '@features/plans/lineups/offered-lineups';
import { TIMES } from '@lib/dates/day-parts';
import { capitalize } from '@lib/text/casing';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { Lineup } from '@records/lineups/lineup';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { AlertBox } from '@ui/alerts/alert-box';
import { DateInput } from '@ui/dates/date-input';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { TextInput } from '@ui/inputs/text-input';
import { RecordSelect } from '@ui/selects/record-select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';

const WINDOWS = TIMES.map(({ label }) => ({ value: label, label: capitalize(label) }));

export const LineupForm = observer(function LineupForm({ lineup }: { lineup: Lineup }) {
  const { branchId, customerId: customerInView } = useService(NavHierarchy);
  const flashMessages = useService(FlashMessages);
  const queryAll = useService(QueryAll);
  const navigate = useNavigate();

  const matchingCustomers = useServerSearch(
    (companyName) =>
      queryAll.perform('customer', { filter: { companyName, broker: branchId }, sort: 'company-name' }),
    { minLength: 2, loadsAll: false },
  );

  const form = useForm({
    model: lineup,
    afterSubmit() {
      if (customerInView) return navigate('~lineups.show', { params: { lineup_id: lineup.id } });

      flashMessages.success('Lineup created');
      navigate('~lineups');
    },
  });

  return (
    <Form form={form} onCancel={() => navigate('~lineups')}>
      <FormSection columns={2}>
        {!customerInView && (
          <RecordSelect
            {...form.field('customer')}
            {...matchingCustomers}
            labelOf="companyName"
            className="col-span-full"
          />
        )}
        <DateInput {...form.field('date')} />
        <SegmentedInput {...form.field('timeLabel', { label: 'Time' })} options={WINDOWS} />
        <TextInput {...form.field('name')} className="col-span-full" />
      </FormSection>

      <DuplicateLineups lineup={lineup} />
    </Form>
  );
});

const DuplicateLineups = observer(function DuplicateLineups({ lineup }: { lineup: Lineup }) {
  const duplicates = useComputedTask(
    [lineup.customerId, lineup.startAtMin?.toISOString(), lineup.startAtMax?.toISOString()],
    function* ([customer, start, end]) {
      if (!customer || !start || !end) return [];

      return yield* lineup.use(QueryAll).perform('lineup', {
        filter: {
          customer,
          'start-at-min-min': start,
          'start-at-min-max': start,
          'start-at-max-min': end,
          'start-at-max-max': end,
        },
        include: 'customer',
      });
    },
  );

  if (!duplicates.value?.length) return null;

  return (
    <AlertBox tone="orange" title="This customer already has a lineup at that time">
      {duplicates.value.map(lineupLabel).join(', ')}
    </AlertBox>
  );
});
