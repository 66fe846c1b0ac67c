import { useApp, useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { useViewState } from '@core/views/use-view-state';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { isSkewed } from '@features/tickets/linking/is-skewed';
import { TripMoves } from '@features/tickets/trips/trip-moves';
import { isSameInstant } from '@lib/dates/compare-dates';
import { addMinutes, startOfMinute } from '@lib/dates/instant';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { Clock } from '@platform/clock/clock';
import type { StatusChange } from '@records/status-changes/status-change';
import { SessionUser } from '@session/user/session-user';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { DateTimeInput } from '@ui/dates/date-time-input';
import type { FormController } from '@ui/forms/form-controller';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { finish, type Step } from '@ui/forms/step';
import { SubmitButton } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { useNow } from '@ui/motion/use-now';
import { OutsideLink } from '@ui/navigation/outside-link';
import { Confirm } from '@ui/overlays/confirm';
import { idOptions } from '@ui/selects/option';
import { RecordSelect } from '@ui/selects/record-select';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { Fragment } from 'react';
import { MaterialTransactionForm, type TicketFormProps } from './material-transaction-form';
import type { FormMaterial } from './records/ticket-forms';
import { SiteSelect } from './site-select';
import { WEIGHT_ATTRIBUTES } from './truck-weights';

const MINUTES_AGO = [
  { value: 0, label: 'Now' },
  { value: 15, label: '15 min ago' },
  { value: 30, label: '30 min ago' },
];

const WEIGHT_UNITS = [
  { value: 'lbs', label: 'Pounds' },
  { value: 'tons', label: 'Tons' },
] as const;

export interface TicketDialogProps {
  /** Called after the ticket was saved. It must close the dialog. */
  afterSave: (ticketId: string) => Step;
  /** Called after the user deleted their own draft. Without it, the form does not offer to delete. */
  afterDelete?: () => void;
  onClose: () => void;
}

interface Props extends TicketDialogProps, Omit<TicketFormProps, 'uploads'> {
  /** The status change that sent the ticket back, with its reason. */
  rejection?: StatusChange;
}

interface FieldsProps {
  form: FormController<MaterialTransactionForm, string>;
}

/** The form of a ticket that a person enters. */
export const UserTicketForm = observer(function UserTicketForm({
  afterSave,
  afterDelete,
  onClose,
  rejection,
  ...given
}: Props) {
  const uploads = useUploads();
  const model = useViewState(MaterialTransactionForm, { ...given, uploads });
  const { isSubmittable } = model.records;
  const { shift } = given;

  const form = useForm({
    model,
    relationLabels: { weights: 'Truck weights', otherQuantities: 'Further quantity' },
    submit: (_, action) => model.saveTicket({ submits: isSubmittable && action !== 'draft' }),
    afterSubmit: (_, id) => afterSave(id),
  });

  // A save that was refused half-way leaves a draft. The page behind the dialog must show it, or the user enters the load again.
  const closeTask = useTask({ policy: 'drop' }, function* () {
    const { ticket } = model.records;
    if (model.isNew && ticket) yield* finish(afterSave(ticket.id));
    else onClose();
  });

  return (
    <FormDialog
      form={form}
      title={model.isNew ? 'New Ticket' : 'Edit Ticket'}
      description={joinPresent([shift?.sellerOperationsContact?.name, model.route.plan?.jobName], ' · ')}
      submitLabel={isSubmittable ? 'Submit Ticket' : undefined}
      secondaryActions={
        isSubmittable && (
          <SubmitButton form={form} action="draft" variant="secondary" submitLabel="Save Draft" />
        )
      }
      deletion={
        afterDelete &&
        given.ticket?.status === 'editing' && (
          <DeleteDraftBtn ticketId={given.ticket.id} {...{ afterDelete }} />
        )
      }
      onClose={closeTask.start}
    >
      {given.ticket?.status === 'rejected' && !rejection && (
        <AlertBox title="Rejected">The reason is not known.</AlertBox>
      )}
      {rejection?.comment && (
        <AlertBox title={joinPresent(['Rejected', rejection.changedBy?.name], ' by ')}>
          {rejection.comment}
        </AlertBox>
      )}

      <RecordSelect<FormMaterial>
        {...form.field('materialType', { label: 'Material type' })}
        records={model.route.materialTypes}
        labelOf="displayName"
        descriptionOf={model.route.sitesWith}
        emptyText={
          model.route.plan && model.route.materialTypes.length === 0
            ? 'The plan has no materials yet. Its planner can add them.'
            : undefined
        }
        picksOnlyOption
      />

      <FormGrid>
        <SiteSelect {...form.field('origin')} sites={model.route.origins} />
        <SiteSelect {...form.field('destination')} sites={model.route.destinations} />
      </FormGrid>

      <div className="grid grid-cols-2 items-start gap-x-4 gap-y-1.5">
        <NumberInput {...form.field('quantity')} isRequired />
        <Select<string>
          {...form.field('unitOfMeasureId', { label: 'Unit of measure' })}
          options={idOptions(model.unitOfMeasureOptions, 'label', { isName: false })}
        />
        <p className="col-span-full text-xs text-ink-subtle">{model.tonsLimit.message}</p>
        {model.otherQuantities.map((entry) => (
          <Fragment key={entry.record.id}>
            <NumberInput {...form.fieldOf(entry, 'quantity', { label: 'Further quantity' })} />
            <Select<string>
              {...form.fieldOf(entry, 'unitOfMeasureId', { label: 'Its unit of measure' })}
              options={idOptions(model.wantedUoms, 'label', { isName: false })}
              selectedLabel={entry.record.unitOfMeasure?.name}
            />
          </Fragment>
        ))}
      </div>

      <TextInput
        {...form.field('ticketNumber', { label: 'Ticket number' })}
        hint={
          !given.earlierTickets &&
          "The shift's other tickets could not be loaded. Make sure that none of them has this number."
        }
      />
      <PhotoFields form={form} />
      <TimeFields form={form} />
      <WeightFields form={form} />
    </FormDialog>
  );
});

const DeleteDraftBtn = observer(function DeleteDraftBtn({
  ticketId,
  afterDelete,
}: {
  ticketId: string;
  afterDelete: () => void;
}) {
  const app = useApp();
  const deleteTask = useTask({ policy: 'drop' }, function* () {
    const question = { title: 'Delete this draft?', confirmLabel: 'Delete', isDestructive: true };
    if (!(yield* app.use(Confirm).ask(question))) return;

    yield* toTheEnd(app, function* () {
      const [draft] = yield* recheck(app, asShown([{ id: ticketId }]), {
        noun: 'ticket',
        load: (ids) => app.use(QueryAll).byIds('material-transaction', ids),
        whyNot: ({ status }) => status !== 'editing' && status,
      });
      if (draft) yield* app.use(TripMoves).deleteTransaction(draft);
    });
    afterDelete();
  });

  return (
    <Btn variant="ghost" icon="trash-alt" isPending={deleteTask.isRunning} onClick={deleteTask.start}>
      Delete Draft
    </Btn>
  );
});

const PhotoFields = observer(function PhotoFields({ form }: FieldsProps) {
  const { model } = form;
  const { isMemberOfBranch } = useService(SessionUser);

  return (
    <div className="grid grid-cols-1 gap-2">
      <List aria-label="Photos" size="xs" isInset>
        {model.fileAttachments.map((photo) => (
          <ListItem
            key={photo.id}
            icon={photo.isImage ? 'camera' : 'paperclip'}
            title={<OutsideLink href={photo.bestUrl}>{photo.fileName}</OutsideLink>}
            actions={<DeleteBtn model={photo} />}
          />
        ))}
      </List>
      <AttachmentField uploads={model.props.uploads} label="Add Photo" />

      {model.requiresPhoto && (
        <p className="text-xs text-ink-subtle">This site hands out paper tickets. Add a photo of yours.</p>
      )}
      {model.areFileAttachmentsNeeded && isMemberOfBranch && (
        <Checkbox
          {...form.field('skipAreFileAttachmentsNeededValidation', { label: 'There is no paper ticket' })}
        />
      )}
    </div>
  );
});

const TimeFields = observer(function TimeFields({ form }: FieldsProps) {
  const { model } = form;
  const clock = useService(Clock);
  const now = startOfMinute(useNow());
  const {
    transactionAt,
    props: { shift },
  } = model;

  return (
    <div className="grid grid-cols-1 gap-2">
      <DateTimeInput
        {...form.field('transactionAt', { label: 'Loaded at' })}
        timeZoneId={model.timeZoneId}
        workStartAt={shift?.startAt}
        isProposed={model.isNew}
        onChange={model.setTransactionAt}
      />

      {model.isNew && !model.isOverMaxHours && (
        <BtnGrp
          aria-label="How long ago"
          size="sm"
          options={MINUTES_AGO}
          // While the form stays open, "Now" passes. Its button must not go on to say so.
          selected={
            MINUTES_AGO.find(({ value }) => isSameInstant(transactionAt, addMinutes(now, -value)))?.value
          }
          onSelect={(minutes: number) =>
            model.setTransactionAt(addMinutes(startOfMinute(clock.now()), -minutes))
          }
        />
      )}

      {isSkewed(transactionAt, shift?.startAt) && (
        <Checkbox
          {...form.field('skipMaterialTransactionShiftSkewValidation', {
            label: 'Save it on this shift anyway',
          })}
          hint="This time is far from the start of the shift."
        />
      )}
    </div>
  );
});

const WeightFields = observer(function WeightFields({ form }: FieldsProps) {
  const { model } = form;
  const { weights } = model;
  const isShowing = model.isShowingAdditionalWeightOptions || weights.validations.isInvalid;

  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <Btn
          variant="ghost"
          size="sm"
          icon={isShowing ? 'chevron-down' : 'chevron-right'}
          aria-expanded={isShowing}
          onClick={() => (model.isShowingAdditionalWeightOptions = !isShowing)}
        >
          Truck weights
        </Btn>
        {isShowing && (
          <BtnGrp
            aria-label="Unit of the weights"
            size="sm"
            options={WEIGHT_UNITS}
            selected={weights.unit}
            onSelect={weights.setUnit}
          />
        )}
      </div>

      {isShowing && (
        <div className="grid grid-cols-2 items-start gap-4">
          {WEIGHT_ATTRIBUTES.map(({ field, label }) => (
            <NumberInput
              key={field}
              {...form.fieldOf(weights, field, { label })}
              suffix={weights.unit}
              placeholder={
                field === 'netWeightQuantity' ? formatNumber(weights.net, { type: 'tons' }) : undefined
              }
            />
          ))}
        </div>
      )}
    </div>
  );
});
