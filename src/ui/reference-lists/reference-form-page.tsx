import { useRoute } from '@core/router/use-route';
import type { Loadable } from '@core/tasks/loadable';
import { useViewState } from '@core/views/use-view-state';
import type { BaseModel } from '@data/records/base-model';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { deleteItem, EditorDialogs } from './editor-dialogs';
import { ReferenceEditor } from './reference-editor';
import { ReferenceForm } from './reference-form';
import { referenceLinks } from './reference-links';
import type { ReferenceList } from './reference-list';
import { ReferenceRecordPage } from './reference-record-page';

interface Props {
  list: ReferenceList;
  verb: 'New' | 'Edit';
  from: Loadable<BaseModel>;
}

export const ReferenceFormPage = observer(function ReferenceFormPage({ list, verb, from }: Props) {
  const route = useRoute();
  const links = referenceLinks(route);
  const isItsPage = verb === 'Edit' && !route.routeName.endsWith('.edit');
  const editor = useViewState(ReferenceEditor, {
    list,
    route,
    afterDestroy: () => route.replaceWith(links.list),
  });

  if (isItsPage && !editor.canEdit) return <ReferenceRecordPage list={list} from={from} />;

  function leave(record: BaseModel) {
    const page = record.id && !list.returnsToList ? links.show(record) : undefined;

    route.transitionTo(page?.to ?? links.list, page);
  }

  return (
    <PageLayout
      title={`${verb} ${list.kind}`}
      icon={list.icon}
      width="narrow"
      menu={from.value?.isNew === false && deleteItem(editor, from.value)}
    >
      <Loaded from={from}>
        {(record) => (
          <>
            <ReferenceForm
              list={list}
              record={record}
              afterSave={() => leave(record)}
              onCancel={() => leave(record)}
            />
            {isItsPage && list.details?.(record)}
          </>
        )}
      </Loaded>

      <EditorDialogs editor={editor} />
    </PageLayout>
  );
});
