import { routeView } from '@core/router/route-view';
import type { RecordOf } from '@core/store/record-types';
import { joinPresent } from '@lib/text/join';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { MenuItem } from '@ui/overlays/menu';
import { PageLayout } from '@ui/page/page-layout';
import { Facts } from '@ui/text/facts';
import { useState } from 'react';
import { TractorBatchDialog } from '../tractor-batch-dialog';
import { TractorsRoute } from './tractors.route';

export const TractorsView = routeView(TractorsRoute, ({ route, modelTask }) => {
  const [editing, setEditing] = useState<{ tractor?: RecordOf<'tractor'> } | null>(null);

  return (
    <PageLayout
      title="Tractors"
      icon="tractor"
      actions={
        <>
          <BtnLinkTo to="~tractors.new">New Tractor</BtnLinkTo>
          <Btn variant="primary" icon="plus" onClick={() => setEditing({})}>
            Add Tractors
          </Btn>
        </>
      }
    >
      <LoadedList
        aria-label="Tractors"
        from={modelTask}
        items={route.tractors}
        empty={{
          icon: 'tractor',
          title: 'No tractors yet',
          description: 'Add the trucks that pull your trailers.',
        }}
      >
        {(tractor) => (
          <ListItem
            link={{ to: '~tractors.show', params: { tractor_id: tractor.id } }}
            title={tractor.number}
            subtitle={
              <Facts
                of={[
                  joinPresent([tractor.plateJurisdictionCode, tractor.plateNumber], ' '),
                  joinPresent([tractor.truckModelYear?.toString(), tractor.colorName], ' '),
                  ...tractor.trailers.map(({ number }) => number && `Trailer ${number}`),
                ]}
              />
            }
            aside={!tractor.inService && <Badge>Out of service</Badge>}
            menu={
              <MenuItem icon="edit" onClick={() => setEditing({ tractor })}>
                Quick Edit
              </MenuItem>
            }
          />
        )}
      </LoadedList>

      {editing && (
        <TractorBatchDialog
          truckerId={route.param('trucker_id')}
          tractor={editing.tractor}
          onClose={() => setEditing(null)}
        />
      )}
    </PageLayout>
  );
});
