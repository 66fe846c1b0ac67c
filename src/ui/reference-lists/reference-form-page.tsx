import { useRoute } from '@core/router/use-route';
import type { Loadable } from '@core/tasks/loadable';
import type { BaseModel } from '@data/records/base-model';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { ReferenceForm } from './reference-form';
import { referenceLinks } from './reference-links';
import type { ReferenceList } from './reference-list';

interface Props {
  list: ReferenceList;
  verb: 'New' | 'Edit';
  from: Loadable<BaseModel>;
}

export function ReferenceFormPage({ list, verb, from }: Props) {
  const route = useRoute();
  const links = referenceLinks(route);

  function leave(record: BaseModel) {
    const page = record.id && !list.returnsToList ? links.show(record) : undefined;

    route.transitionTo(page?.to ?? links.list, page);
  }

  return (
    <PageLayout title={`${verb} ${list.kind}`} icon={list.icon} width="narrow">
      <Loaded from={from}>
        {(record) => (
          <ReferenceForm
            list={list}
            record={record}
            afterSave={() => leave(record)}
            onCancel={() => leave(record)}
          />
        )}
      </Loaded>
    </PageLayout>
  );
}
