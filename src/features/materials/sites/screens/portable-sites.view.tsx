import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { useNewRecord } from '@data/persistence/use-new-record';
import type { MaterialSite } from '@records/sites/material-site';
import { SessionUser } from '@session/user/session-user';
import { addressField } from '@ui/addresses/address-field';
import { AddressPicker } from '@ui/addresses/address-picker';
import { ShowAddressMap } from '@ui/addresses/show-address-map';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { Switch } from '@ui/inputs/switch';
import { TextInput } from '@ui/inputs/text-input';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { PlansLeftBehind } from '../plans-left-behind';
import { SiteFamily } from '../site-family';

export const PortableSitesView = observer(function PortableSitesView() {
  const family = useViewState(SiteFamily, { siteId: useParam('material_site_id') });
  const canEdit = useService(SessionUser).isManagerOfMaterialSupplier;
  const newLocation = useNewRecord('material-site');
  const { root, children, productive, highlightedSite } = family;

  return (
    <PageLayout
      title="Portable Sites"
      subtitle="Where the plant stands, and where it stood before"
      icon="map-marker"
      actions={
        canEdit &&
        root?.isPortable && (
          <Btn
            variant="primary"
            icon="plus"
            onClick={() => newLocation.open({ parent: root, materialSupplierId: root.materialSupplierId })}
          >
            Move to a New Location
          </Btn>
        )
      }
    >
      <Loaded from={family.site}>
        {() => (
          <>
            <Card title={root?.name}>
              <CardBody>
                <Switch
                  label="Portable"
                  hint="The plant moves between locations, of which one produces at a time."
                  isDisabled={!canEdit}
                  value={root?.isPortable}
                  onChange={() => family.togglePortableTask.start()}
                />
              </CardBody>
            </Card>

            {productive && (
              <PlansLeftBehind
                at={children.filter((site) => site !== productive)}
                title="Coming plans go to other locations"
              />
            )}

            <Card title="Locations">
              {highlightedSite && <ShowAddressMap model={highlightedSite} />}
              {children.length === 0 ? (
                <EmptyState
                  title="No locations yet"
                  description="A portable plant has one for each place where it has stood."
                  isCompact
                />
              ) : (
                <List aria-label="Locations">
                  {children.map((site) => (
                    <ListItem
                      key={site.id}
                      title={site.name}
                      subtitle={site.address}
                      aside={<LocationStatus site={site} />}
                      isSelected={site === highlightedSite}
                      onClick={() => (family.highlightedSite = site)}
                      actions={canEdit && site.isActive && <ProductiveButton {...{ site, family }} />}
                    />
                  ))}
                </List>
              )}
            </Card>
          </>
        )}
      </Loaded>

      {newLocation.record && (
        <NewLocation site={newLocation.record} family={family} onClose={newLocation.close} />
      )}
    </PageLayout>
  );
});

const LocationStatus = observer(function LocationStatus({ site }: { site: MaterialSite }) {
  if (!site.isActive) return <Badge>Inactive</Badge>;
  return site.isProductive && <Badge tone="green">Producing</Badge>;
});

const ProductiveButton = observer(function ProductiveButton({
  site,
  family,
}: {
  site: MaterialSite;
  family: SiteFamily;
}) {
  const saveTask = site.isProductive ? family.unsetProductiveTask : family.makeProductiveTask;

  return (
    <Btn size="sm" isPending={saveTask.isRunning} onClick={() => saveTask.start(site)}>
      {site.isProductive ? 'Stop Producing' : 'Produce Here'}
    </Btn>
  );
});

interface NewLocationProps {
  site: MaterialSite;
  family: SiteFamily;
  onClose: () => void;
}

const NewLocation = observer(function NewLocation({ site, family, onClose }: NewLocationProps) {
  const options = useFormValues({ isProductive: true });
  const form = useForm({
    model: site,
    submit: () => family.addLocation(site, options.isProductive),
    afterSubmit() {
      onClose();
      family.site.reload();
    },
  });

  return (
    <FormDialog form={form} title="Move to a New Location" submitLabel="Move" onClose={onClose}>
      <TextInput {...form.field('name')} />
      <AddressPicker {...addressField(form, 'address')} />
      <Checkbox
        {...form.fieldOf(options, 'isProductive', { label: 'The plant produces here from now on' })}
      />
    </FormDialog>
  );
});
