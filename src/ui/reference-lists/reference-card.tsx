import { useRoute } from '@core/router/use-route';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { EditorDialogs } from './editor-dialogs';
import { ReferenceEditor } from './reference-editor';
import type { ReferenceLinks } from './reference-links';
import type { ReferenceList } from './reference-list';
import { heldRecords, loadWholeList } from './reference-records';
import { ReferenceRows } from './reference-rows';

interface Props {
  list: ReferenceList;
  /** Set this if the list has its own screens. */
  links?: ReferenceLinks;
}

/** Shows a reference list within another screen. It loads all records at once. Without `links`, they are edited in dialogs. */
export const ReferenceCard = observer(function ReferenceCard({ list, links }: Props) {
  const route = useRoute();
  const editor = useViewState(ReferenceEditor, { list, route, links });
  const loaded = useComputedTask([JSON.stringify(list.scope?.(route).filter)], () =>
    loadWholeList(list, route),
  );

  return (
    <>
      <Card
        title={list.title}
        actions={
          editor.canCreate && (
            <Btn size="sm" icon="plus" onClick={editor.add}>
              {`New ${list.kind}`}
            </Btn>
          )
        }
      >
        <LoadedItems
          from={loaded}
          items={heldRecords(list, route)}
          empty={{ icon: list.icon, title: `No ${list.title.toLowerCase()} yet`, description: list.about }}
        >
          {(records) => <ReferenceRows editor={editor} records={records} />}
        </LoadedItems>
      </Card>

      <EditorDialogs editor={editor} />
    </>
  );
});
