import { useComputedTask } from '@core/views/use-computed-task';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { FormGrid } from '@ui/forms/form-section';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { TextInput } from '@ui/inputs/text-input';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { LocateFixed } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { coordinatesText, textOfPlace } from './coordinates-text';
import { equipmentName, equipmentOf, loadEquipment } from './equipment-of-plan';
import { PlacesMap } from './places-map';
import { type Placeable, useCoordinatePair, type Way } from './use-coordinate-pair';

const WAYS: readonly Way[] = ['Inbound', 'Outbound'];

export const ExplicitCoordinates = observer(function ExplicitCoordinates({ plan }: PlanEditorProps) {
  return (
    <Card shouldAnimate={false}>
      <CardSection title="Inbound and outbound coordinates">
        <CoordinatesOfPlan plan={plan} />
      </CardSection>
    </Card>
  );
});

const CoordinatesOfPlan = observer(function CoordinatesOfPlan({ plan }: PlanEditorProps) {
  const [chosenId, setChosenId] = useState('plan');
  const loading = useComputedTask(plan.id, () => loadEquipment(plan));

  const equipment = equipmentOf(plan);
  const chosen = equipment.find(({ id }) => id === chosenId);

  return (
    <Loaded from={loading}>
      {() => (
        <CardBody className="grid grid-cols-1 gap-4">
          <Select<string>
            label="Coordinates of"
            options={[
              { value: 'plan', label: 'The whole plan' },
              ...equipment.map((each) => ({ value: each.id, label: equipmentName(each) })),
            ]}
            value={chosen?.id ?? 'plan'}
            onChange={setChosenId}
          />
          <Pairs key={chosen?.id} plan={plan} record={chosen ?? plan} />
        </CardBody>
      )}
    </Loaded>
  );
});

const Pairs = observer(function Pairs({ plan, record }: PlanEditorProps & { record: Placeable }) {
  const [focused, setFocused] = useState<Way>('Inbound');
  const pairs = {
    Inbound: useCoordinatePair(record, 'Inbound'),
    Outbound: useCoordinatePair(record, 'Outbound'),
  };
  const { addressLatitude: latitude, addressLongitude: longitude } = plan.jobSite ?? {};

  return (
    <>
      <FormGrid columns={2}>
        {WAYS.map((way) => (
          <div key={way} className="grid grid-cols-1 justify-items-start gap-2">
            <TextInput
              {...pairs[way].field}
              className="w-full"
              placeholder={record === plan ? 'At the job site' : "As the plan's"}
              hint="Latitude, longitude"
            />
            <Btn
              size="sm"
              icon={LocateFixed}
              isPending={pairs[way].setToCurrentLocationTask.isRunning}
              onClick={() => pairs[way].setToCurrentLocationTask.start()}
            >
              Use Current Location<span className="sr-only"> for {way}</span>
            </Btn>
          </div>
        ))}
      </FormGrid>

      <SegmentedInput<Way>
        label="A click on the map sets"
        options={WAYS.map((way) => ({ value: way, label: way }))}
        value={focused}
        onChange={setFocused}
      />
      <PlacesMap
        label="Coordinates on the map"
        onPlace={(place) => pairs[focused].dragTask.start(textOfPlace(place))}
        places={[
          { title: 'Job Site', letter: 'J', coordinates: coordinatesText({ latitude, longitude }) },
          ...WAYS.map((way) => ({
            title: way,
            letter: way.charAt(0),
            coordinates: pairs[way].field.value ?? '',
            isSelected: way === focused,
            onSelect: () => setFocused(way),
          })),
        ]}
      />
    </>
  );
});
