import { useRoute } from '@core/router/use-route';
import type { Loadable } from '@core/tasks/loadable';
import { useViewState } from '@core/views/use-view-state';
import type { BaseModel } from '@data/records/base-model';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { deleteItem, EditorDialogs } from './editor-dialogs';
import { ReferenceEditor } from './reference-editor';
import { referenceLinks } from './reference-links';
import { nameOf, type ReferenceList } from './reference-list';
import { shownValue } from './shown-value';

interface Props {
  list: ReferenceList;
  from: Loadable<BaseModel>;
}

export const ReferenceRecordPage = observer(function ReferenceRecordPage({ list, from }: Props) {
  const route = useRoute();
  const links = referenceLinks(route);
  const editor = useViewState(ReferenceEditor, {
    list,
    route,
    links,
    afterDestroy: () => route.replaceWith(links.list),
  });

  function editButton(record: BaseModel) {
    const link = links.edit(record);
    const look = { icon: 'edit', children: 'Edit' } as const;

    return link ? <BtnLinkTo {...link} {...look} /> : <Btn onClick={() => editor.edit(record)} {...look} />;
  }

  return (
    <RecordPage
      from={from}
      title={list.kind}
      icon={list.icon}
      width="narrow"
      header={(record) => ({
        title: nameOf(record, list),
        subtitle: list.kind,
        actions: editor.canEdit && editButton(record),
        menu: deleteItem(editor, record),
      })}
    >
      {(record) => (
        <>
          {list.fields.length > 1 && (
            <Card title="Details">
              {list.fields.slice(1).map((field) => (
                <CardRow key={field.name} label={field.label}>
                  {shownValue(record, field)}
                </CardRow>
              ))}
            </Card>
          )}

          {list.details?.(record)}
          <EditorDialogs editor={editor} />
        </>
      )}
    </RecordPage>
  );
});
