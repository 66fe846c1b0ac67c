import type { BaseModel } from '@data/records/base-model';
import { isPresent } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { useMedia } from '@ui/layout/use-media';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { TextLink } from '@ui/navigation/text-link';
import { Menu, MenuItem } from '@ui/overlays/menu';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { isValidElement } from 'react';
import { deleteItem } from './editor-dialogs';
import type { ReferenceEditor } from './reference-editor';
import { type NamedField, nameOf, type ReferenceList } from './reference-list';
import { plainValue, shownValue } from './shown-value';

const ALIGNMENTS: Record<string, NamedField['align']> = { number: 'right', boolean: 'center' };

interface Props {
  editor: ReferenceEditor;
  records: readonly BaseModel[];
}

interface RowProps {
  editor: ReferenceEditor;
  record: BaseModel;
}

/** Shows the records as a table. On a phone, where the columns do not fit, it is a list. */
export const ReferenceRows = observer(function ReferenceRows({ editor, records }: Props) {
  const { list } = editor.props;
  const { isXs } = useMedia();

  if (!isXs)
    return <DataTable title={list.title} isTitleHidden rows={records} columns={columnsOf(editor, records)} />;

  return (
    <List aria-label={list.title}>
      {records.map((record) => (
        <PhoneRow key={record.id} editor={editor} record={record} />
      ))}
    </List>
  );
});

function columnsOf(editor: ReferenceEditor, records: readonly BaseModel[]): Column<BaseModel>[] {
  const { list, links } = editor.props;

  function nameCell(record: BaseModel) {
    const link = links?.show(record);
    const name = <span className="font-medium">{nameOf(record, list)}</span>;

    return link ? <TextLink {...link}>{name}</TextLink> : name;
  }

  const columns = listedFields(list).map((field, index): Column<BaseModel> => {
    const kind = typeof records.map((record) => plainValue(record, field)).find(isPresent);

    return {
      header: field.label,
      value: field.show ? undefined : (record) => plainValue(record, field),
      cell: index === 0 ? nameCell : (record) => shownValue(record, field),
      align: field.align ?? ALIGNMENTS[kind],
      wraps: true,
      className: 'max-w-md',
    };
  });

  return [
    ...columns,
    {
      header: 'Actions',
      isHeaderHidden: true,
      hidden: !editor.canEdit,
      align: 'right',
      className: 'w-px',
      cell: (record) => (
        <Menu
          trigger={
            <Btn
              variant="ghost"
              size="sm"
              icon="ellipsis-h"
              aria-label={`More actions for ${nameOf(record, list)}`}
              tooltip=""
              className="-my-1"
            />
          }
        >
          <RowActions editor={editor} record={record} />
        </Menu>
      ),
    },
  ];
}

const PhoneRow = observer(function PhoneRow({ editor, record }: RowProps) {
  const { list, links } = editor.props;

  const facts = listedFields(list)
    .slice(1)
    // Leave out a plain "No". But if the field draws its own value, that may be a switch.
    .filter((field) => plainValue(record, field) !== false || isValidElement(shownValue(record, field)))
    .filter((field) => isPresent(shownValue(record, field)));

  return (
    <ListItem
      title={nameOf(record, list)}
      link={links?.show(record)}
      menu={editor.canEdit && <RowActions editor={editor} record={record} />}
    >
      {facts.map((field) => (
        <div key={field.name} className="text-[0.8125rem]/4.5 text-ink-muted">
          <span className="text-ink-subtle">{field.label.replace(/\?$/, '')}: </span>
          {shownValue(record, field)}
        </div>
      ))}
    </ListItem>
  );
});

const RowActions = observer(function RowActions({ editor, record }: RowProps) {
  return (
    <>
      <MenuItem icon="edit" onClick={() => editor.edit(record)}>
        Edit
      </MenuItem>
      {deleteItem(editor, record)}
    </>
  );
});

function listedFields(list: ReferenceList) {
  return list.fields.filter(({ isUnlisted }) => !isUnlisted);
}
