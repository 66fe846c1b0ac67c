import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { EquipmentMarker } from '@features/equipment/machines/equipment-marker';
import { groupToMap } from '@lib/lists/group-by';
import { toggled } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { containsText } from '@lib/text/search';
import { compact } from '@lib/values/presence';
import { boundsOf, latLngOf } from '@platform/maps/geometry';
import { EquipmentLoader } from '@records/equipment/equipment-loader';
import { EquipmentLocation } from '@records/equipment/equipment-location';
import { Icon } from '@ui/icons/icon';
import { SearchInput } from '@ui/inputs/search-input';
import { MapView } from '@ui/maps/map-view';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { Button } from 'react-aria-components';
import { useBoard } from '../board-context';
import { FleetItem } from './fleet-item';

type Piece = RecordOf<'equipment-for-selection'>;

const SHORTEST_SEARCH = 3;
const MOST_ON_MAP = 30;

/** Lists the machines with their moves, by classification. It shows the selected machines, or those that a search finds. */
export const FleetPanel = observer(function FleetPanel() {
  const { brokerId, screen } = useBoard();
  const fleet = useService(EquipmentLoader).forBranch(brokerId);
  const [text, setText] = useState('');
  const [opened, setOpened] = useState<readonly string[]>([]);

  const isSearching = text.trim().length >= SHORTEST_SEARCH;
  const groups = [
    ...groupToMap(sortBy(fleet.value, 'classificationName'), (piece) => piece.classificationName),
  ];

  function shownOf(pieces: readonly Piece[]): readonly Piece[] {
    if (isSearching) return pieces.filter((piece) => matches(piece, text));

    return screen.equipmentIds.length > 0
      ? pieces.filter(({ id }) => screen.equipmentIds.includes(id))
      : pieces;
  }

  const isHeldOpen = isSearching || screen.equipmentIds.length > 0;
  const listed = groups.flatMap(([name, pieces]) =>
    isHeldOpen || opened.includes(name ?? '') ? shownOf(pieces) : [],
  );

  return (
    <section aria-label="Equipment" className="overflow-hidden rounded-card border bg-surface">
      <div className="grid grid-cols-1 gap-2 p-3">
        <h2 className="text-sm font-medium">Equipment</h2>
        <SearchInput size="sm" value={text} onSearch={setText} placeholder="Search equipment" />
      </div>
      {listed.length > 0 && listed.length <= MOST_ON_MAP && <FleetMap pieces={listed} />}

      <Loaded from={fleet}>
        {() =>
          groups.map(([name, pieces]) => {
            const shown = shownOf(pieces);
            const isOpen = isHeldOpen || opened.includes(name ?? '');

            return (
              shown.length > 0 && (
                <div key={name ?? ''} className="border-t">
                  <Button
                    aria-expanded={isOpen}
                    className="flex w-full cursor-pointer items-center gap-2 px-3 py-2 text-left text-xs font-medium focus-inset hover:bg-hover"
                    onPress={() => setOpened(toggled(opened, name ?? ''))}
                  >
                    <Icon name={isOpen ? 'chevron-down' : 'chevron-right'} size="sm" />
                    {name ?? 'Unclassified'}
                  </Button>
                  {isOpen && (
                    <ul aria-label={name ?? 'Unclassified'}>
                      {shown.map((piece) => (
                        <FleetItem key={piece.id} piece={piece} />
                      ))}
                    </ul>
                  )}
                </div>
              )
            );
          })
        }
      </Loaded>
    </section>
  );
});

const FleetMap = observer(function FleetMap({ pieces }: { pieces: readonly Piece[] }) {
  const location = useService(EquipmentLocation);
  const ids = pieces.map(({ id }) => id);

  const loading = useComputedTask(ids, (wanted) =>
    location.fetchEquipmentLastKnownLocationEstimateTask.perform(wanted),
  );
  const estimates = compact(ids.map((id) => location.equipmentLastKnownLocationEstimates.get(id)));
  const points = compact(
    estimates.map(({ lastKnownLatitude: latitude, lastKnownLongitude: longitude }) =>
      latLngOf({ latitude, longitude }),
    ),
  );
  if (!loading.value || points.length === 0) return null;

  return (
    <MapView label="Last known locations" bounds={boundsOf(points)} className="h-48">
      {estimates.map((estimate) => (
        <EquipmentMarker key={estimate.id} estimate={estimate} />
      ))}
    </MapView>
  );
});

function matches({ nickname, externalId }: Piece, text: string): boolean {
  return [nickname, externalId].some((value) => containsText(value, text.trim()));
}
