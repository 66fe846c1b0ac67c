import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { toTheEnd } from '@data/persistence/to-the-end';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { without } from '@lib/lists/membership';
import { joinPresent } from '@lib/text/join';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { MapLink } from '@ui/navigation/map-link';
import { observer } from 'mobx-react-lite';
import type { PlanMaterialSite } from './plan-material';
import { removeSite } from './remove-material';
import { savePlanSite } from './save-plan-site';
import { TicketMakerSelect } from './ticket-maker-select';

export const MaterialSitesCard = observer(function MaterialSitesCard({ plan }: PlanEditorProps) {
  const materials = useService(PlanParts).materials(plan.id).value;
  const sites = plan.jobProductionPlanMaterialSites.filter((site) => !site.isNew);

  // This goes on after the user has left the page. Otherwise, the trucks could leave the site, and the site would stay on the
  // plan.
  const removeTask = useTask(function* (site: PlanMaterialSite): Flow {
    const jobSite = yield* plan.load('jobSite');
    yield* toTheEnd(plan, () => removeSite(plan, site, jobSite));
  });

  if (!materials || sites.length === 0) return null;

  return (
    <Card title="Material sites" subtitle="Who makes the tickets at each site." shouldAnimate={false}>
      <List aria-label="Material sites">
        {sites.map((site) => (
          <SiteRow
            key={site.id}
            site={site}
            isUsed={materials.some(({ materialSiteId }) => materialSiteId === site.materialSiteId)}
            onRemove={() => removeTask.start(site)}
          />
        ))}
      </List>
    </Card>
  );
});

interface RowProps {
  site: PlanMaterialSite;
  isUsed: boolean;
  onRemove: () => void;
}

const SiteRow = observer(function SiteRow({ site, isUsed, onRemove }: RowProps) {
  const { materialSite, materialSiteName, userTicketMakerMaterialTypes: exceptions } = site;

  const ticketMaker = useAutosave({
    label: `Ticket maker at ${materialSiteName ?? 'this site'}`,
    subject: site,
    value: site.ticketMaker,
    save: (defaultTicketMaker) => savePlanSite(site, { defaultTicketMaker }),
  });

  const removeMaterialTypeTask = useTask({ policy: 'enqueue' }, function* (id: string): Flow {
    const userTicketMakerMaterialTypeIds = without(site.userTicketMakerMaterialTypeIds, id);
    yield* savePlanSite(site, { userTicketMakerMaterialTypeIds });
  });

  return (
    <ListItem
      title={materialSiteName}
      subtitle={
        <MapLink latitude={materialSite?.addressLatitude} longitude={materialSite?.addressLongitude}>
          {materialSite?.address}
        </MapLink>
      }
      aside={
        isUsed ? (
          <TicketMakerSelect {...ticketMaker} isLabelHidden size="sm" className="w-44" />
        ) : (
          <Badge tone="yellow">No materials</Badge>
        )
      }
      actions={
        !isUsed && (
          <Btn isDisabled={!site.canDelete} onClick={onRemove}>
            Remove
          </Btn>
        )
      }
    >
      {exceptions.length > 0 &&
        exceptions.map(({ id, name }) => (
          <div key={id} className="flex items-center gap-1 text-[0.8125rem] text-ink-muted">
            The user makes the tickets for {name}
            <Btn
              variant="ghost"
              size="xs"
              icon="times"
              aria-label={joinPresent(['Use the default for', name])}
              onClick={() => removeMaterialTypeTask.start(id)}
            />
          </div>
        ))}
    </ListItem>
  );
});
