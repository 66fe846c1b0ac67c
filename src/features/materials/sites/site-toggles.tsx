import type { WritableValues } from '@core/reactive/assign';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import type { MaterialSite } from '@records/sites/material-site';
import { Card, CardBody } from '@ui/cards/card';
import { Switch } from '@ui/inputs/switch';
import { observer } from 'mobx-react-lite';

const FLAGS = [
  {
    name: 'materialTransactionIntegration',
    label: 'Ticket integration',
    hint: "Tickets arrive from the site's scale.",
  },
  { name: 'isTicketMaker', label: 'Issues tickets', hint: 'New plans expect the tickets from the site.' },
  { name: 'canBeStartSite', label: 'Can be a start site', hint: 'Drivers may start their shift here.' },
  { name: 'canBeJobMaterialSite', label: 'Can be a job material site' },
] as const;

/**
 * The switches for what a site is used for. Each saves at once. After a refusal, the switch goes back and a notice gives the
 * reason.
 */
export const SiteToggles = observer(function SiteToggles({ site }: { site: MaterialSite }) {
  const saveTask = useTask({ policy: 'enqueue' }, function* (values: WritableValues<MaterialSite>) {
    yield* trySave(site, values);
  });

  return (
    <Card title="Operation">
      <CardBody className="grid gap-4 sm:grid-cols-2">
        <Switch
          label="Active"
          hint="Plans are offered active sites only."
          value={site.isActive}
          onChange={() => saveTask.start({ operatingStatus: site.isActive ? 'inactive' : 'active' })}
        />
        {FLAGS.map(({ name, ...look }) => (
          <Switch
            key={name}
            {...look}
            value={site[name]}
            onChange={() => saveTask.start({ [name]: !site[name] })}
          />
        ))}
      </CardBody>
    </Card>
  );
});
