import { useService } from '@core/services/use-service';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { joinPresent } from '@lib/text/join';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { MapLink } from '@ui/navigation/map-link';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { LocationDialog, type PlanLocation } from './location-dialog';
import { LocationsMap } from './locations-map';

export const LocationsCard = observer(function LocationsCard({ plan }: PlanEditorProps) {
  const locations = useService(PlanParts).locations(plan.id);
  const [editing, setEditing] = useState<{ location?: PlanLocation } | null>(null);
  const listed = locations.value ?? [];

  return (
    <>
      <Card
        title="Locations"
        shouldAnimate={false}
        actions={
          <Btn size="sm" icon="plus" onClick={() => setEditing({})}>
            Add Location
          </Btn>
        }
      >
        <LocationsMap plan={plan} locations={listed} onSelect={(location) => setEditing({ location })} />

        <LoadedList
          aria-label="Locations"
          from={locations}
          empty={{
            title: 'No locations yet',
            description: 'Name a spot of the job, and a segment’s trucks can start from it.',
            isCompact: true,
          }}
        >
          {(location) => (
            <ListItem
              leading={<Badge>{listed.indexOf(location) + 1}</Badge>}
              title={location.name}
              subtitle={
                <MapLink latitude={location.addressLatitude} longitude={location.addressLongitude}>
                  {location.address}
                </MapLink>
              }
              aside={location.hasSegment ? <Badge>Used by a segment</Badge> : undefined}
              actions={
                <>
                  <Btn
                    variant="ghost"
                    icon="edit"
                    aria-label={joinPresent(['Edit', location.name])}
                    onClick={() => setEditing({ location })}
                  />
                  <DeleteBtn model={location} />
                </>
              }
            />
          )}
        </LoadedList>
      </Card>

      {editing && <LocationDialog plan={plan} {...editing} onClose={() => setEditing(null)} />}
    </>
  );
});
