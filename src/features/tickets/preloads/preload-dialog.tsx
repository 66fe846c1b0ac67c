import { tracked } from '@core/reactive/tracked';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { TruckerPicker } from '@features/record-controls/pickers/organization-pickers';
import { TrailerPicker } from '@features/record-controls/pickers/trailer-picker';
import type { Maybe } from '@lib/values/presence';
import { DriversAndTrailersForTrucker } from '@records/option-lists/drivers-and-trailers-for-trucker';
import { TruckerOptions } from '@records/option-lists/trucker-options';
import { SessionUser } from '@session/user/session-user';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { draftOf } from '@ui/forms/draft';
import { FormDialog } from '@ui/forms/form-dialog';
import { RivalCheck } from '@ui/forms/rival-check';
import { useForm } from '@ui/forms/use-form';
import { observer } from 'mobx-react-lite';
import { fetchPreloads, preloadLabel, preloadOf } from './preloads';

interface Props {
  /** The ticket, as a record or a light copy. Load its preload first, if it has one. */
  ticket: BaseModel;
  brokerId: Maybe<string>;
  onClose: () => void;
}

/** The trailer of a ticket's preload. For a new preload, the form proposes the trailer of the ticket's shift. */
class PreloadForm extends draftOf('material-transaction-preload', ['trailerId'], {
  from: ({ ticket }: Props) => preloadOf(ticket),
}) {
  readonly preload = preloadOf(this.props.ticket);
  readonly isNew = !this.preload;

  @tracked accessor truckerId: Maybe<string> = this.preload?.trailer?.truckerId;
  private usualTrailerId = this.preload?.trailerId;
  /** Finds the preload of a colleague. With two of them, either trailer could count. */
  private readonly rivals = new RivalCheck();

  readonly validations: Validations = validations(this, () => ({
    truckerId: validates.presence(),
    trailerId: validates.presence(),
  }));

  override setUp(): void {
    if (this.isNew) this.proposeTask.start();
  }

  private readonly proposeTask = task(this, function* (): Flow {
    const {
      ticket: { id },
      brokerId,
    } = this.props;
    if (!brokerId) return;

    const store = this.use(Store);
    const include = 'trip.tender-job-schedule-shift.accepted-trucker,trip.tender-job-schedule-shift.trailer';
    const ticket =
      store.peek('material-transaction', id) ?? (yield* store.find('material-transaction', id, { include }));
    const trip = yield* ticket.load('trip');
    const shift = trip && (yield* trip.load('tenderJobScheduleShift'));
    const truckers = yield* this.use(TruckerOptions).forBranch(brokerId).load();

    const truckerId = shift?.acceptedTruckerId;
    this.usualTrailerId = shift?.trailerId;
    if (truckerId && !this.truckerId && truckers.some((trucker) => trucker.id === truckerId))
      this.setSelectedTruckerTask.start(truckerId);
  });

  readonly setSelectedTruckerTask = task(
    this,
    { policy: 'restartable' },
    function* (truckerId: string): Flow {
      if (truckerId !== this.truckerId) this.trailerId = null;
      this.truckerId = truckerId;

      const trailers = yield* this.use(DriversAndTrailersForTrucker).trailersForTrucker(truckerId).load();
      this.trailerId ??= trailers.find(({ id }) => id === this.usualTrailerId)?.id;
    },
  );

  *save(): Flow {
    const { ticket } = this.props;
    if (!this.preload)
      yield* this.rivals.run(
        () => fetchPreloads(this.app, [ticket.id]),
        ([theirs]) =>
          `Somebody else has marked this load as preloaded on ${(theirs && preloadLabel(theirs)) || 'a trailer'} meanwhile. Save once more to put yours in its place.`,
      );

    const preload =
      this.preload ??
      preloadOf(ticket) ??
      this.use(Store).create('material-transaction-preload', { materialTransactionId: ticket.id });
    yield* saveValues(preload, this.changesTo(preload), { include: 'trailer,trailer.trucker' });
  }
}

/** Records the trailer on which a ticket's load waited for its haul. The server adds the time. */
export const PreloadDialog = observer(function PreloadDialog(props: Props) {
  const { brokerId, onClose } = props;
  const { isMemberOfBranch: canSelectPreloadTrailer } = useService(SessionUser);
  const model = useViewState(PreloadForm, props);
  const form = useForm({ model, afterSubmit: onClose });

  return (
    <FormDialog
      form={form}
      title="Mark as Preloaded"
      description="The load was put on a trailer ahead of its haul."
      deletion={
        model.preload && <DeleteBtn model={model.preload} label="Delete" size="base" afterDestroy={onClose} />
      }
      onClose={onClose}
    >
      <TruckerPicker
        {...form.field('truckerId')}
        branchId={brokerId}
        isDisabled={!canSelectPreloadTrailer || form.isSubmitting}
        onChange={model.setSelectedTruckerTask.start}
      />
      {model.truckerId && (
        <TrailerPicker
          {...form.field('trailerId')}
          truckerId={model.truckerId}
          isDisabled={!canSelectPreloadTrailer || form.isSubmitting}
        />
      )}
    </FormDialog>
  );
});
