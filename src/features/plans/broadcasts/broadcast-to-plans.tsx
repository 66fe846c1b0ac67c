import { tracked } from '@core/reactive/tracked';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { BulkRun } from '@data/persistence/bulk-run';
import { saveValues } from '@data/persistence/save-values';
import type { IncludeTree } from '@data/records/includes';
import { Store } from '@data/store/store';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobName } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { SUMMARY_MAX_LENGTH } from '@records/plans/messages/job-production-plan-broadcast-message';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { Dialog } from '@ui/overlays/dialog';
import { Loaded } from '@ui/states/loaded';
import { keepNumbersWhole } from '@ui/text/whole-numbers';
import { observer } from 'mobx-react-lite';
import { PlanRecipients } from './plan-recipients';
import { recipientsAmong, userIdOf } from './recipients';

type Plan = RecordOf<'job-production-plan'>;

const INCLUDE: IncludeTree = [
  'job-site',
  { 'tender-job-schedule-shifts': ['seller-operations-contact', 'accepted-trucker', 'time-cards'] },
  { 'job-production-plan-subscriptions': ['user'] },
];

const META = { job_production_plan: 'default_job_production_plan_broadcast_message_recipients' };

const recipientsOf = (plan: Plan) => plan.meta.default_job_production_plan_broadcast_message_recipients ?? [];

/** Sends one message to the people of several plans. */
class PlansBroadcast extends ViewState<{ plans: readonly Plan[] }> {
  @tracked accessor summary = '';
  @tracked accessor message = '';
  /** User ids, by plan id. A plan without an entry sends to everybody. */
  @tracked accessor chosenRecipients: Readonly<Record<string, readonly string[]>> = {};

  /** A second try leaves these out. */
  private readonly sentPlanIds = new Set<string>();

  readonly validations: Validations = validations(this, () => ({
    summary: validates.length({ max: SUMMARY_MAX_LENGTH }),
    message: validates.presence(),
    chosenRecipients: validates.inline(
      () =>
        this.props.plans.some((plan) => this.userIdsFor(plan).length > 0) || 'There is nobody to send it to.',
    ),
  }));

  userIdsFor(plan: Plan): string[] {
    const ids = this.chosenRecipients[plan.id];
    const recipients = recipientsOf(plan);

    return (ids ? recipientsAmong(recipients, ids) : recipients).map(userIdOf);
  }

  choose(plan: Plan, userIds: readonly string[] | undefined): void {
    const { [plan.id]: _, ...others } = this.chosenRecipients;
    this.chosenRecipients = userIds ? { ...others, [plan.id]: userIds } : others;
  }

  *save(): Flow<number> {
    const store = this.use(Store);
    // Loads the recipients again, because drivers may have been assigned while the user was writing.
    const ids = this.props.plans.map(({ id }) => id);
    yield* orIfFailed(this.use(QueryAll).byIds('job-production-plan', ids, { meta: META }), undefined);

    const run = new BulkRun<Plan>(store);
    // The server may take an empty list to mean everybody.
    const waiting = this.props.plans.filter(
      (plan) => this.userIdsFor(plan).length > 0 && !this.sentPlanIds.has(plan.id),
    );
    const send = (plan: Plan) =>
      saveValues(
        store.create('job-production-plan-broadcast-message', { jobProductionPlanId: plan.id }),
        { summary: this.summary || null, message: this.message, userIds: this.userIdsFor(plan) },
        { include: 'created-by' },
      );

    for (const { id } of yield* run.change(waiting, send, { isOneByOne: true })) this.sentPlanIds.add(id);
    run.throwRefusals(formatJobName);

    return this.sentPlanIds.size;
  }
}

interface Props {
  planIds: readonly string[];
  onClose: () => void;
}

export const BroadcastToPlans = observer(function BroadcastToPlans({ planIds, onClose }: Props) {
  const queryAll = useService(QueryAll);
  const load = useComputedTask(planIds, (ids) =>
    queryAll.byIds('job-production-plan', ids, {
      include: INCLUDE,
      meta: META,
    }),
  );

  if (load.value) return <BroadcastDialog plans={load.value} onClose={onClose} />;

  return (
    <Dialog title="Message the People of These Plans" onClose={onClose}>
      <Loaded from={load}>{() => null}</Loaded>
    </Dialog>
  );
});

const BroadcastDialog = observer(function BroadcastDialog({
  plans,
  onClose,
}: {
  plans: readonly Plan[];
  onClose: () => void;
}) {
  const flashMessages = useService(FlashMessages);
  const broadcast = useViewState(PlansBroadcast, { plans });

  const form = useForm({
    model: broadcast,
    submit: () => broadcast.save(),
    afterSubmit: (_, count: number) => {
      flashMessages.success(`Message sent to ${countOf(count, 'plan')}.`);
      onClose();
    },
  });

  return (
    <FormDialog
      form={form}
      size="lg"
      title="Message the People of These Plans"
      submitLabel="Send"
      submittingLabel="Sending"
      onClose={onClose}
    >
      <TextInput {...form.field('summary')} />
      <TextArea {...form.field('message')} rows={3} />

      <ul aria-label="Plans" className="grid grid-cols-1 gap-4">
        {plans.map((plan) => {
          const recipients = recipientsOf(plan);
          const chosenIds = broadcast.chosenRecipients[plan.id];

          return (
            <li key={plan.id} className="grid grid-cols-1 gap-2 border-t pt-3">
              <p className="font-medium wrap-anywhere">
                {keepNumbersWhole(
                  joinPresent([formatJobName(plan), formatDay(plan.startOn, 'ddd, MMM D')], ', '),
                )}
              </p>
              {recipients.length === 0 ? (
                <p className="text-ink-muted">Nobody is on this plan yet.</p>
              ) : (
                <Checkbox
                  label={`Choose among ${countOf(recipients.length, 'recipient')}`}
                  hint={chosenIds ? undefined : 'Otherwise all of them get it.'}
                  value={chosenIds !== undefined}
                  onChange={(isChoosing) => broadcast.choose(plan, isChoosing ? [] : undefined)}
                />
              )}
              {chosenIds && (
                <PlanRecipients
                  defaultRecipients={recipients}
                  selectedUserIds={chosenIds}
                  onSelectUserIds={(ids) => broadcast.choose(plan, ids)}
                />
              )}
            </li>
          );
        })}
      </ul>
    </FormDialog>
  );
});
