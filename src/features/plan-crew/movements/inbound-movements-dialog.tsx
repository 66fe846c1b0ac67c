import { assign } from '@core/reactive/assign';
import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { useComputedTask } from '@core/views/use-computed-task';
import { BulkRun } from '@data/persistence/bulk-run';
import { Store } from '@data/store/store';
import { MovementLocations } from '@features/plans/machine-moves/movement-locations';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import {
  EquipmentMovementRequirementForm,
  inboundValues,
  type MovementLocation,
  type PlanNeed,
} from './equipment-movement-requirement-form';
import { SelectLocation } from './select-location';
import { stillUnmoved } from './still-unmoved';

interface Props {
  branchId: string;
  /** The plan's requirements. Those without a machine are left out. */
  requirements: readonly PlanNeed[];
  afterSave?: () => void;
  onClose: () => void;
}

interface Shared {
  origin: MovementLocation | null;
  destination: MovementLocation | null;
  originAtMin: Date | null;
  destinationAtMax: Date | null;
  note: string;
}

/**
 * Plans the movements that bring several machines to a plan. Each goes where the plan wants it, unless the user chooses another
 * place.
 */
export const InboundMovementsDialog = observer(function InboundMovementsDialog(props: Props) {
  const nav = useService(NavHierarchy);
  const store = useService(Store);

  const places = useComputedTask(props.requirements[0]?.jobProductionPlanId, function* (planId) {
    // Loads the plan again, because somebody may have moved its staging places.
    if (planId)
      yield* store.find('job-production-plan', planId, {
        include: 'job-site,equipment-requirements',
        reload: true,
      });

    const locations = new MovementLocations(nav.app, props.branchId);
    const placeByNeed = new Map<PlanNeed, MovementLocation | null>();
    const assigned = props.requirements.filter((need) => need.isAssigned);
    for (const [, needs] of groupToMap(assigned, spotOf)) {
      const place = yield* locations.ofNeed(needs[0]);
      for (const need of needs) placeByNeed.set(need, place);
    }

    return placeByNeed;
  });

  // If the places cannot be loaded, the user can still choose one.
  return places.isLoading ? null : (
    <InboundMovementsForm {...props} placeByNeed={places.value ?? new Map()} />
  );
});

const spotOf = ({ inboundLatitude, inboundLongitude }: PlanNeed) =>
  joinPresent([inboundLatitude, inboundLongitude], ',');

/** Each machine has its own times and place until the user sets one for all of them. */
const InboundMovementsForm = observer(function InboundMovementsForm({
  branchId,
  requirements,
  placeByNeed,
  afterSave,
  onClose,
}: Props & { placeByNeed: ReadonlyMap<PlanNeed, MovementLocation | null> }) {
  const nav = useService(NavHierarchy);
  const flashMessages = useService(FlashMessages);
  const { branchTimeZoneId: timeZoneId } = nav;

  const [forms] = useState(() =>
    requirements
      .filter((need) => need.isAssigned)
      .map(
        (need) =>
          new EquipmentMovementRequirementForm(nav.app, {
            brokerId: branchId,
            initial: { ...inboundValues(need), destination: placeByNeed.get(need) },
          }),
      ),
  );

  const model = useFormValues<Shared>({
    origin: null,
    destination: forms[0]?.destination ?? null,
    originAtMin: forms[0]?.originAtMin ?? null,
    destinationAtMax: forms[0]?.destinationAtMax ?? null,
    note: '',
  });

  const form = useForm({
    model,
    isNew: true,
    rules: () => ({
      origin: validates.presence(),
      destination: validates.presence(),
      destinationAtMax: validates.inline(
        () =>
          forms.flatMap((each) =>
            ['originAtMin', 'destinationAtMax'].flatMap((name) => each.validations.attr(name).messages),
          )[0] ?? true,
      ),
    }),
    *submit() {
      // An earlier try may have saved some of the movements.
      const needs = forms.flatMap(({ saved, inboundRequirement: need }) => (need && !saved ? need : []));
      const unmoved = yield* stillUnmoved(nav, needs, 'inbound');
      const wanted = forms.filter(
        ({ saved, inboundRequirement: need }) => saved ?? unmoved.some(({ id }) => id === need?.id),
      );

      const run = new BulkRun<EquipmentMovementRequirementForm>(nav);
      yield* run.change(wanted, (each) => each.save());
      run.throwRefusals(({ inboundRequirement: need }) => formatEquipmentLabel(need?.resource));
      return wanted.length;
    },
    afterSubmit(_values, count) {
      if (count > 0) flashMessages.success(`Created ${countOf(count, 'move')}`);
      afterSave?.();
      onClose();
    },
  });

  /** A field whose value goes to all movements. */
  function field<Name extends keyof Shared>(name: Name, label: string) {
    function onChange(value: Shared[Name]) {
      for (const each of [model, ...forms])
        assign<Partial<Record<keyof Shared, unknown>>>(each, { [name]: value });
    }

    return { ...form.field(name, { label }), onChange };
  }

  const { origin, destination } = model;
  const planName = requirements[0]?.jobProductionPlan?.formattedJobName;
  const shared = {
    branchId,
    timeZoneId,
    origin,
    destination,
    // Several machines may be in several places, so only a single one is offered where it is.
    equipmentId: forms.length === 1 ? forms[0]?.equipmentIds[0] : undefined,
    onChoosing: form.waitFor,
  };

  return (
    <FormDialog
      form={form}
      title={planName ? `Move Equipment to ${planName}` : 'Move Equipment In'}
      description={forms.map((each) => each.inboundRequirement?.resource?.nickname).join(', ')}
      size="lg"
      submitLabel="Create Moves"
      onClose={onClose}
    >
      <FormGrid>
        <div className="grid min-w-0 grid-cols-1 content-start gap-4">
          <DateTimeInput
            {...field('originAtMin', 'Earliest pickup')}
            timeZoneId={timeZoneId}
            isProposedForDay
            firstBlankHour={6}
          />
          <SelectLocation
            {...field('origin', 'Pick up at')}
            {...shared}
            locationType="origin"
            dateTime={model.originAtMin}
          />
        </div>
        <div className="grid min-w-0 grid-cols-1 content-start gap-4">
          <DateTimeInput {...field('destinationAtMax', 'Latest drop')} timeZoneId={timeZoneId} isUpperLimit />
          <SelectLocation
            {...field('destination', 'Drop at')}
            {...shared}
            hint={
              uniq(forms.map((each) => each.destination)).length > 1 &&
              'Each machine goes to its own place at the site, unless you choose one for all.'
            }
            locationType="destination"
            dateTime={model.destinationAtMax}
          />
        </div>
      </FormGrid>
      <TextArea {...field('note', 'Note')} rows={2} />
    </FormDialog>
  );
});
