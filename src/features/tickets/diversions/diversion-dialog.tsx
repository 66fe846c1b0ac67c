import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { saveValidValues } from '@data/persistence/save-values';
import type { IncludeTree } from '@data/records/includes';
import { Store } from '@data/store/store';
import { JobSitePicker } from '@features/organizations/job-sites/job-site-picker';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import type { Ticket } from '@features/tickets/statuses/ticket-status';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf } from '@records/zones/zone-of';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { DateInput } from '@ui/dates/date-input';
import { draftOf } from '@ui/forms/draft';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { RivalCheck } from '@ui/forms/rival-check';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { LoadingDialog } from '@ui/overlays/loading-dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const INCLUDES: IncludeTree = [
  { 'new-job-site': ['customer'] },
  'created-by',
  'broker',
  {
    'material-transaction': [
      { trip: ['origin', 'destination'] },
      { 'material-unit-of-measure-quantities': ['unit-of-measure'] },
    ],
  },
];

const FIELDS = ['newJobSiteId', 'newDeliveryDate', 'divertedTonsExplicit', 'driverInstructions'] as const;

interface Props {
  ticket: Ticket;
  brokerId: Maybe<string>;
  /** Called after the diversion was saved or deleted. It must close the dialog. */
  afterChange: () => void;
  onClose: () => void;
}

type FormProps = Props & { diversion: RecordOf<'material-transaction-diversion'> | null };

class MaterialTransactionDiversionForm extends draftOf('material-transaction-diversion', FIELDS, {
  from: ({ diversion }: FormProps) => diversion ?? undefined,
  defaults: ({ ticket, diversion }, app) =>
    diversion
      ? {}
      : {
          newDeliveryDate: app.use(DateTimeFormatter).today(zoneOf(ticket)),
          divertedTonsExplicit: null,
          driverInstructions: null,
        },
}) {
  /** Limits the job sites in the list to one customer's. It is not saved. */
  @tracked accessor customerId: Maybe<string> =
    this.props.diversion?.newJobSite?.customerId ?? this.props.ticket.jobSite?.customerId;

  readonly isNew = !this.props.diversion;
  private readonly rivals = new RivalCheck();
  readonly validations: Validations = validations(this, () => ({
    newJobSiteId: validates.presence(),
    newDeliveryDate: validates.presence(),
    divertedTonsExplicit: validates.number({
      gt: 0,
      lte: this.props.ticket.tons || undefined,
      allowBlank: true,
    }),
  }));

  readonly setCustomer = (id: string): void => {
    if (id !== this.customerId) this.newJobSiteId = null;
    this.customerId = id;
  };

  *save(): Flow {
    const { ticket, brokerId, diversion } = this.props;
    if (!diversion)
      yield* this.rivals.run(
        function* () {
          return compact([yield* ticket.reloadRelationship('diversion')]);
        },
        () => 'Somebody else has diverted this load meanwhile. Save once more to put yours in its place.',
      );

    const saved =
      diversion ??
      ticket.diversion ??
      this.use(Store).create('material-transaction-diversion', { materialTransaction: ticket, brokerId });

    // A colleague's diversion is replaced as a whole. Otherwise, their tons would go to this job site.
    yield* saveValidValues(saved, diversion ? this.changesTo(diversion) : this.values);
  }
}

/** Sends a ticket's load to another job site, or changes its diversion. */
export const DiversionDialog = observer(function DiversionDialog({
  diversionId,
  ...props
}: Props & { diversionId?: Maybe<string> }) {
  // During the save, the ticket gets the id of the new diversion. That must not replace the form.
  const [id] = useState(diversionId);
  const loaded = useComputedTask(props.ticket, function* (ticket) {
    if (id)
      return {
        diversion: yield* ticket
          .use(Store)
          .find('material-transaction-diversion', id, { include: INCLUDES, reload: true }),
      };

    yield* ticket.loadTons();
    return { diversion: null };
  });

  return loaded.value ? (
    <DiversionForm {...props} {...loaded.value} />
  ) : (
    <LoadingDialog title="Divert Load" from={loaded} onClose={props.onClose} />
  );
});

const DiversionForm = observer(function DiversionForm(props: FormProps) {
  const { ticket, diversion, brokerId, afterChange, onClose } = props;
  const model = useViewState(MaterialTransactionDiversionForm, props);
  const form = useForm({ model, afterSubmit: afterChange });

  return (
    <FormDialog
      form={form}
      title="Divert Load"
      description={joinPresent(
        [
          ticket.ticketNumber && `Ticket ${ticket.ticketNumber}`,
          ticket.jobSiteName && `bound for ${ticket.jobSiteName}`,
        ],
        ', ',
      )}
      deletion={
        diversion && <DeleteBtn model={diversion} label="Delete" size="base" afterDestroy={afterChange} />
      }
      onClose={onClose}
    >
      <CustomerPicker
        label="Customer"
        branchId={brokerId}
        value={model.customerId}
        onChange={model.setCustomer}
      />
      <JobSitePicker
        key={model.customerId}
        {...form.field('newJobSiteId', { label: 'New job site' })}
        customerId={model.customerId}
        isDisabled={!model.customerId || form.isSubmitting}
      />
      <FormGrid>
        <DateInput {...form.field('newDeliveryDate', { label: 'New delivery date' })} />
        <NumberInput
          {...form.field('divertedTonsExplicit', { label: 'Diverted tons' })}
          placeholder={formatNumber(ticket.tons, { type: 'tons' })}
          hint="Leave it blank for the whole load."
        />
      </FormGrid>
      <TextArea {...form.field('driverInstructions', { label: 'Driver instructions' })} />
    </FormDialog>
  );
});
