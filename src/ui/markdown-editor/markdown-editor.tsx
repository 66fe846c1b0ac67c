import { Btn } from '@ui/buttons/btn';
import { TextArea, type TextAreaProps } from '@ui/inputs/text-area';
import { Bold, Italic } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { Toolbar } from 'react-aria-components';
import { convertPastes } from './convert-pastes';
import { InsertImageDialog, type UploadImage } from './insert-image-dialog';
import { InsertLinkDialog } from './insert-link-dialog';
import {
  insertAtSelection,
  markdownLink,
  type Selected,
  toggleLinePrefix,
  toggleMark,
} from './markdown-edits';
import { pasteFiles } from './paste-files';

interface Props extends Omit<TextAreaProps, 'toolbar' | 'input'> {
  onPasteFiles?: (files: File[]) => void;
  uploadImage?: UploadImage;
}

/** A text area for Markdown. Pasted links and tables arrive as Markdown. */
export function MarkdownEditor({ onPasteFiles, uploadImage, ...props }: Props) {
  const area = useRef<HTMLTextAreaElement>(null);
  const [dialog, setDialog] = useState<{ kind: 'link' | 'image'; selectedText: string } | null>(null);

  useEffect(() => (area.current ? convertPastes(area.current) : undefined), []);

  function edit(change: (selected: Selected) => Selected) {
    const element = area.current;
    if (!element) return;

    const { text, start, end } = change({
      text: element.value,
      start: element.selectionStart,
      end: element.selectionEnd,
    });
    props.onChange(text);

    // Wait until the new text is drawn, and until a dialog has returned the focus.
    requestAnimationFrame(() => {
      element.focus();
      element.setSelectionRange(start, end);
    });
  }

  function openDialog(kind: 'link' | 'image') {
    const { value = '', selectionStart, selectionEnd } = area.current ?? {};
    setDialog({ kind, selectedText: value.slice(selectionStart, selectionEnd) });
  }

  const insert = (markdown: string) => edit((selected) => insertAtSelection(selected, markdown));
  const close = () => setDialog(null);
  const look = { size: 'sm', variant: 'ghost', isDisabled: props.isDisabled } as const;

  const toolbar = (
    <Toolbar aria-label="Formatting" className="flex gap-0.5 border-b p-1">
      <Btn
        {...look}
        aria-label="Bold"
        icon={Bold}
        onClick={() => edit((selected) => toggleMark(selected, '**'))}
      />
      <Btn
        {...look}
        aria-label="Italic"
        icon={Italic}
        onClick={() => edit((selected) => toggleMark(selected, '_'))}
      />
      <Btn
        {...look}
        aria-label="List"
        icon="list"
        onClick={() => edit((selected) => toggleLinePrefix(selected, '- '))}
      />
      <Btn {...look} aria-label="Insert link" icon="link" onClick={() => openDialog('link')} />
      <Btn {...look} aria-label="Insert image" icon="image" onClick={() => openDialog('image')} />
    </Toolbar>
  );

  return (
    <>
      <TextArea
        rows={5}
        {...props}
        toolbar={toolbar}
        input={{ ref: area, onPaste: pasteFiles(onPasteFiles) }}
      />

      {dialog?.kind === 'link' && (
        <InsertLinkDialog
          initialLinkText={dialog.selectedText}
          onSubmit={(text, href) => insert(markdownLink(text, href))}
          onClose={close}
        />
      )}
      <InsertImageDialog
        isOpen={dialog?.kind === 'image'}
        uploadImage={uploadImage}
        onSubmit={(address, altText) => insert(`!${markdownLink(altText, address)}`)}
        onClose={close}
      />
    </>
  );
}
