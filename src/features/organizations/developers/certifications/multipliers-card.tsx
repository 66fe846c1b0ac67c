import { useTask } from '@core/views/use-task';
import { isListed } from '@data/loading/record-list';
import type { DeveloperTruckerCertification } from '@records/developers/developer-trucker-certification';
import type { DeveloperTruckerCertificationMultiplier } from '@records/developers/developer-trucker-certification-multiplier';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Confirm } from '@ui/overlays/confirm';
import { MenuItem } from '@ui/overlays/menu';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { formatMultiplier } from './format-multiplier';
import { MultiplierDialog } from './multiplier-dialog';
import { compareNumbers } from './trailer-choices';

interface Props {
  certification: DeveloperTruckerCertification;
}

export const MultipliersCard = observer(function MultipliersCard({ certification }: Props) {
  const [editing, setEditing] = useState<{ multiplier?: DeveloperTruckerCertificationMultiplier }>();
  const canEdit = certification.currentUserCanCreateMultipliers;

  const destroyTask = useTask(
    { policy: 'drop', captureErrors: true },
    function* (multiplier: DeveloperTruckerCertificationMultiplier) {
      const isConfirmed = yield* multiplier.use(Confirm).ask({
        title: 'Delete this multiplier?',
        message: 'The trailer will be credited at the default multiplier.',
        confirmLabel: 'Delete',
        isDestructive: true,
      });
      if (isConfirmed) yield* multiplier.destroyRecord();
    },
  );

  const multipliers = certification.multipliers
    .filter(isListed)
    .toSorted((a, b) => compareNumbers(a.trailer?.number, b.trailer?.number));

  return (
    <>
      <Card
        title="Trailer Multipliers"
        actions={
          canEdit && (
            <Btn size="sm" icon="plus" onClick={() => setEditing({})}>
              New Multiplier
            </Btn>
          )
        }
      >
        {multipliers.length === 0 ? (
          <EmptyState isCompact title="Every trailer is credited at the default multiplier." />
        ) : (
          <List aria-label="Trailer multipliers">
            {multipliers.map((multiplier) => (
              <ListItem
                key={multiplier.id}
                icon="trailer"
                title={`Trailer ${multiplier.trailer?.number ?? 'without a number'}`}
                subtitle={multiplier.trailer?.inService === false && 'Out of service'}
                aside={formatMultiplier(multiplier.multiplier)}
                menu={
                  (canEdit || multiplier.currentUserCanDestroy) && (
                    <>
                      {canEdit && (
                        <MenuItem icon="edit" onClick={() => setEditing({ multiplier })}>
                          Edit
                        </MenuItem>
                      )}
                      {multiplier.currentUserCanDestroy && (
                        <MenuItem
                          icon="trash-alt"
                          isDestructive
                          onClick={() => destroyTask.start(multiplier)}
                        >
                          Delete
                        </MenuItem>
                      )}
                    </>
                  )
                }
              />
            ))}
          </List>
        )}
      </Card>

      <ServerErrors heading="Error Deleting" errors={destroyTask.serverErrors} />

      {editing && (
        <MultiplierDialog certification={certification} {...editing} onClose={() => setEditing(undefined)} />
      )}
    </>
  );
});
