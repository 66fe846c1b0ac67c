import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { MIX_DESIGN_META, MixDesigns } from '@features/materials/mix-designs/mix-designs';
import { sortBy } from '@lib/lists/sort-by';
import type { MaterialType } from '@records/materials/material-type';
import type { MaterialSite } from '@records/sites/material-site';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Dialog } from '@ui/overlays/dialog';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { MaterialSiteRoute } from '../material-site.route';

export const SiteMaterialTypesView = observer(function SiteMaterialTypesView() {
  const canEdit = useService(SessionUser).isManagerOfMaterialSupplier;

  return (
    <PageLayout
      title="Material Types"
      icon="material-type"
      actions={
        canEdit && (
          <BtnLinkTo to="~material-sites.show.material-types.edit" icon="edit">
            Edit
          </BtnLinkTo>
        )
      }
    >
      <Loaded from={useRoute(MaterialSiteRoute).modelTask}>
        {(site) => (
          <>
            <TypesCard title="Supplied here" types={site.supplyMaterialTypes} {...{ site, canEdit }} />
            <TypesCard title="Taken in here" types={site.dumpMaterialTypes} {...{ site, canEdit }} />
          </>
        )}
      </Loaded>
    </PageLayout>
  );
});

interface Props {
  title: string;
  site: MaterialSite;
  types: readonly MaterialType[];
  canEdit: boolean;
}

const TypesCard = observer(function TypesCard({ title, site, types, canEdit }: Props) {
  const [opened, setOpened] = useState<MaterialType>();

  return (
    <Card title={title}>
      {types.length === 0 ? (
        <EmptyState title="No material types" isCompact />
      ) : (
        <List aria-label={title}>
          {sortBy(types, 'fullyQualifiedName').map((type) => (
            <ListItem
              key={type.id}
              title={type.displayName || type.name}
              subtitle={type.ancestry}
              aside={<MixDesignBadge site={site} type={type} />}
              onClick={type.hasMaterialSupplier ? () => setOpened(type) : undefined}
            />
          ))}
        </List>
      )}

      {opened && (
        <Dialog title={opened.displayName || opened.name} size="lg" onClose={() => setOpened(undefined)}>
          <TypeDesigns typeId={opened.id} canEdit={canEdit} />
        </Dialog>
      )}
    </Card>
  );
});

const TypeDesigns = observer(function TypeDesigns({ typeId, canEdit }: { typeId: string; canEdit: boolean }) {
  const store = useService(Store);
  const type = useComputedTask(typeId, (id) =>
    store.find('material-type', id, {
      reload: true,
      include: 'material-mix-designs',
      meta: MIX_DESIGN_META,
    }),
  );

  return <Loaded from={type}>{(loaded) => <MixDesigns materialType={loaded} canEdit={canEdit} />}</Loaded>;
});

const MixDesignBadge = observer(function MixDesignBadge({
  site,
  type,
}: {
  site: MaterialSite;
  type: MaterialType;
}) {
  const hasMixDesignForSite = type.materialMixDesigns.some((design) =>
    design.materialSiteIds.includes(site.id),
  );
  if (hasMixDesignForSite) return <Badge>Mix design</Badge>;

  const isRequired = site.materialSupplier?.baseMaterialTypesRequiringMixDesign.includes(
    type.baseQualifiedName ?? '',
  );
  return isRequired && <Badge tone="orange">No mix design for this site</Badge>;
});
