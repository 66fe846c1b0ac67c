import type { Loadable } from '@core/tasks/loadable';
import { MaterialTypePicker } from '@features/record-controls/pickers/material-pickers';
import type { MaterialSite } from '@records/sites/material-site';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';
import { Badge } from '@ui/badges/badge';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Select } from '@ui/selects/select';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { MATERIAL_SOURCES, type MaterialSource, SITE_TYPES, type SiteFilters } from './site-filters';

const STATUSES = [
  { value: 'active', label: 'Active' },
  { value: 'inactive', label: 'Inactive' },
  { value: 'all', label: 'All' },
];

export const IN_BAR = { isLabelHidden: true, isClearable: true, className: 'w-full sm:w-48' } as const;

interface BarProps {
  screen: SiteFilters;
  supplierId: string;
  children?: ReactNode;
}

export const SiteFilterBar = observer(function SiteFilterBar({ screen, supplierId, children }: BarProps) {
  return (
    <section aria-label="Filters" className="flex w-full flex-wrap items-center gap-2">
      <BtnGrp
        aria-label="Operating status"
        options={STATUSES}
        selected={screen.operatingStatus}
        onSelect={(status: string) => (screen.operatingStatus = status)}
      />
      <BtnGrp
        aria-label="Site type"
        options={SITE_TYPES}
        selected={screen.selectedSiteType}
        onSelect={(siteType: string) => screen.setSelectedSiteType(siteType)}
      />
      {children}
      <Select<MaterialSource>
        {...IN_BAR}
        label="Material source"
        blankLabel="Supplies or takes in"
        options={MATERIAL_SOURCES}
        value={screen.selectedMaterialSource}
        onChange={(source: MaterialSource | null) => (screen.selectedMaterialSource = source)}
      />
      <MaterialTypePicker
        {...IN_BAR}
        label="Material type"
        blankLabel="Any material"
        only={(type) => !supplierId || !type.hasMaterialSupplier || type.materialSupplierId === supplierId}
        value={screen.selectedMaterialTypeId}
        onChange={(id: string | null) => (screen.selectedMaterialTypeId = id)}
      />
    </section>
  );
});

interface ListProps {
  screen: SiteFilters;
  from: Loadable<readonly MaterialSite[]>;
  showsSupplier?: boolean;
}

export const SiteList = observer(function SiteList({ screen, from, showsSupplier }: ListProps) {
  return (
    <LoadedList
      aria-label="Material sites"
      from={from}
      items={from.value?.filter((site) => screen.admits(site))}
      empty={
        from.value?.length
          ? { icon: 'search', title: 'No site matches these filters' }
          : {
              icon: 'material-site',
              title: 'No material sites yet',
              description: "A site is a supplier's plant, quarry or yard.",
              // The branch's page has no button for a new site, because a site belongs to a supplier.
              action: showsSupplier && <BtnLinkTo to="~material-suppliers">Material Suppliers</BtnLinkTo>,
            }
      }
    >
      {(site) => (
        <ListItem
          link={{
            to: `${MATERIAL_SUPPLIER}.material-sites.show`,
            params: { material_supplier_id: site.materialSupplierId ?? '', material_site_id: site.id },
          }}
          title={site.name}
          subtitle={
            <Facts
              of={[
                showsSupplier && site.materialSupplier?.name,
                site.parent?.name && `Location of ${site.parent.name}`,
                site.address,
              ]}
            />
          }
          aside={site.isActive ? site.isPortable && <Badge>Portable</Badge> : <Badge>Inactive</Badge>}
        />
      )}
    </LoadedList>
  );
});
