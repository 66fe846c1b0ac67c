import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useQueryAll } from '@data/loading/use-query-all';
import { Store } from '@data/store/store';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { MenuItem } from '@ui/overlays/menu';
import { PageLayout } from '@ui/page/page-layout';
import { Facts } from '@ui/text/facts';
import { useEffect, useRef, useState } from 'react';
import { ParkingMap } from '../parking-map';
import { TrailerBadges } from '../trailer-badges';
import { TrailerBatchDialog } from '../trailer-batch-dialog';
import { matchingTrailers } from '../trailer-filters';
import { TrailersRoute } from './trailers.route';

type Trailer = RecordOf<'trailer'>;

export const TrailersView = routeView(TrailersRoute, ({ route, screen }) => {
  const store = useService(Store);
  const truckerId = route.param('trucker_id');
  const [editing, setEditing] = useState<{ trailers?: Trailer[] } | null>(null);
  const [map, setMap] = useState<{ selected?: Trailer } | null>(null);
  const mapPlace = useRef<HTMLDivElement>(null);

  // The chosen trailer may be far below the map.
  useEffect(() => {
    if (map?.selected) mapPlace.current?.scrollIntoView({ block: 'nearest' });
  }, [map]);

  const loading = useQueryAll('trailer', {
    filter: { trucker: truckerId },
    include: 'tractor,trailer-classification,trucker,trucker.default-trailer',
    meta: { trailer: 'is_shift_assigned' },
  });
  const held = store.peekAll('trailer').filter((trailer) => trailer.truckerId === truckerId);
  const trailers = loading.value ? matchingTrailers(held, screen) : [];

  return (
    <PageLayout
      title="Trailers"
      icon="trailer"
      toolbar={<ListFilters screen={screen} />}
      actions={
        <>
          <Btn icon="map" onClick={() => setMap(map ? null : {})}>
            {map ? 'Hide Map' : 'Parking Map'}
          </Btn>
          <Btn variant="primary" icon="plus" onClick={() => setEditing({})}>
            Add Trailers
          </Btn>
        </>
      }
      menu={
        trailers.length > 0 && (
          <MenuItem icon="edit" onClick={() => setEditing({ trailers })}>
            Edit All Listed
          </MenuItem>
        )
      }
    >
      {map && (
        <div ref={mapPlace}>
          <Card className="overflow-hidden">
            <ParkingMap trailers={trailers} selected={map.selected} />
          </Card>
        </div>
      )}

      <LoadedList
        aria-label="Trailers"
        from={loading}
        items={trailers}
        empty={emptyOrNoMatches(screen, {
          icon: 'trailer',
          title: 'No trailers in service',
          description: 'Add your trailers to put them on shifts.',
        })}
      >
        {(trailer) => (
          <ListItem
            link={{ to: '~trailers.show', params: { trailer_id: trailer.id } }}
            title={trailer.number}
            subtitle={
              <Facts
                of={[
                  trailer.trailerClassification?.name,
                  trailer.tractor?.number && `Tractor ${trailer.tractor.number}`,
                  trailer.parkingAddress,
                ]}
              />
            }
            aside={<TrailerBadges trailer={trailer} />}
            menu={
              <>
                <MenuItem icon="edit" onClick={() => setEditing({ trailers: [trailer] })}>
                  Quick Edit
                </MenuItem>
                <MenuItem icon="map-marker" onClick={() => setMap({ selected: trailer })}>
                  Show on Map
                </MenuItem>
              </>
            }
          />
        )}
      </LoadedList>

      {editing && (
        <TrailerBatchDialog
          truckerId={truckerId}
          trailers={editing.trailers}
          onClose={() => setEditing(null)}
        />
      )}
    </PageLayout>
  );
});
