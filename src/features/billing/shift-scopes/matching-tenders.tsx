import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { tenderLink } from '@features/shifts/tenders/tender-link';
import { formatJobLabel } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const LIMIT = 10;
const INCLUDE = 'tenders,tenders.buyer,tenders.seller,tenders.job,tenders.job.job-production-plan';

/** Lists some of the tenders that a rate's scope matches. The server looks for them when asked. */
export const MatchingTenders = observer(function MatchingTenders({ rateId }: { rateId: string }) {
  const formatWhen = useFormatWhen();
  const store = useService(Store);
  const [tenders, setTenders] = useState<readonly RecordOf<'tender'>[]>();
  const findTask = useTask({ policy: 'restartable' }, function* (): Flow {
    const request = store.create('shift-scope-tender', {
      rate: yield* store.find('rate', rateId),
      filters: {},
      limit: LIMIT,
    });

    if (yield* trySave(request, {}, { include: INCLUDE })) setTenders(request.tenders);
  });

  return (
    <Card
      title="Matching Tenders"
      subtitle={`Up to ${LIMIT} tenders to which this rate applies`}
      actions={
        <Btn size="sm" icon="search" isPending={findTask.isRunning} onClick={() => findTask.start()}>
          Find Tenders
        </Btn>
      }
    >
      {tenders?.length === 0 && <EmptyState isCompact title="No tender matches this rate" />}
      {tenders && tenders.length > 0 && (
        <List aria-label="Matching tenders">
          {tenders.map((tender) => (
            <ListItem
              key={tender.id}
              link={tenderLink(tender)}
              title={formatJobLabel(tender.job?.jobProductionPlan) || `Tender #${tender.id}`}
              subtitle={
                <Facts
                  of={[
                    formatWhen(tender.job?.jobProductionPlan?.startOn),
                    joinPresent([tender.buyer?.companyName, tender.seller?.companyName], ' to '),
                  ]}
                />
              }
              aside={<StatusBadge status={tender.status} />}
            />
          ))}
        </List>
      )}
    </Card>
  );
});
