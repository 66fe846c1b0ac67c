import { fireEvent, screen, waitFor } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, it, vi } from 'vitest';
import { InsertLinkDialog } from './insert-link-dialog';
import { MarkdownEditor } from './markdown-editor';
import { markdownLink, toggleLinePrefix, toggleMark } from './markdown-edits';

it.each([
  ['example.com', '//example.com'],
  ['HTTPS://example.com', 'HTTPS://example.com'],
  ['mailto:ann@example.com', 'mailto:ann@example.com'],
  ['tel:5550100', 'tel:5550100'],
  ['javascript://%0aalert(1)', undefined],
  ['data:text/html,x', undefined],
])('inserts the address %s as %s', async (typed, href) => {
  const onSubmit = vi.fn();
  const { user } = renderKit(
    <InsertLinkDialog initialLinkText="Map" onSubmit={onSubmit} onClose={() => {}} />,
  );

  await user.type(screen.getByLabelText('Address'), `${typed}{Enter}`);
  expect(onSubmit.mock.calls).toEqual(href ? [['Map', href]] : []);
});

it('takes files out of a paste, and leaves text alone', () => {
  const onPasteFiles = vi.fn();
  const file = new File([''], 'ticket.png');
  renderKit(<MarkdownEditor label="Note" value="" onChange={() => {}} onPasteFiles={onPasteFiles} />);

  const paste = (item: object, types: string[] = []) =>
    fireEvent.paste(screen.getByLabelText('Note'), {
      clipboardData: { items: [item], types, getData: () => (types.length > 0 ? '12 tons' : '') },
    });

  expect(paste({ kind: 'string' })).toBe(true);
  expect(paste({ kind: 'file', getAsFile: () => file })).toBe(false);
  // A cell from a spreadsheet, which the clipboard also holds as an image.
  expect(paste({ kind: 'file', getAsFile: () => file }, ['text/plain', 'text/rtf', 'Files'])).toBe(true);
  expect(onPasteFiles.mock.calls).toEqual([[[file]]]);
});

it('turns a copied table into Markdown, and inserts no HTML', () => {
  renderKit(<MarkdownEditor label="Note" value="" onChange={() => {}} />);
  const area = screen.getByLabelText<HTMLTextAreaElement>('Note');

  /** Returns what the editor inserts. If it is nothing, the browser pastes the plain text. */
  function paste(html: string, text = '') {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/html', html);
    clipboardData.setData('text/plain', text);
    area.value = '';
    area.dispatchEvent(new ClipboardEvent('paste', { clipboardData }));
    return area.value.trim();
  }

  const style = '<style><!--table {mso-number:0;}--></style>';
  const excel = (cells: string) =>
    `<html><head>${style}</head><body>\r\n<table>${cells}</table>\r\n</body></html>`;
  const rows = '<tr><td>Plant</td><td>Tons</td></tr><tr><td>Elgin</td><td>500</td></tr>';
  const markdown = 'Plant | Tons\n-- | --\nElgin | 500';

  expect(paste(excel(rows))).toBe(markdown);
  expect(paste(`<meta><sheets-origin>${style}<table>${rows}</table></sheets-origin>`)).toBe(markdown);
  expect(paste(excel('<tr><td>Elgin</td></tr>'), 'Elgin')).toBe('');
  expect(paste(`<table><tr><td><table>${rows}</table></td></tr></table>`, 'Plant\tTons')).toBe('');
  expect(
    paste(`<p>See <a href="https://x.test/">it</a></p><table>${rows}</table>`, 'See it\nPlant\tTons'),
  ).toBe('See [it](https://x.test/)\nPlant\tTons');
});

it('keeps the address of a picture until it is inserted, and asks anew for the next one', async () => {
  const onChange = vi.fn();
  const { user } = renderKit(<MarkdownEditor label="Note" value="" onChange={onChange} />);

  async function openDialog() {
    await user.click(screen.getByRole('button', { name: 'Insert image' }));
    return screen.findByLabelText('Image address');
  }

  await user.type(await openDialog(), 'x.test/gate.png');
  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  expect(await openDialog()).toHaveValue('x.test/gate.png');

  await user.type(screen.getByLabelText('Description'), 'Gate{Enter}');
  await waitFor(() => expect(onChange.mock.calls).toEqual([['![Gate](//x.test/gate.png)']]));
  expect(await openDialog()).toHaveValue('');
  expect(screen.getByLabelText('Description')).toHaveValue('');
});

it('puts marks on and takes them off again', () => {
  const selected = { text: 'one\ntwo', start: 4, end: 7 };

  expect(toggleMark(selected, '**').text).toBe('one\n**two**');
  expect(toggleMark(toggleMark(selected, '**'), '**')).toEqual(selected);
  expect(toggleLinePrefix({ ...selected, start: 1 }, '- ').text).toBe('- one\n- two');
  expect(markdownLink('a]b', '//x.test/(1) 2')).toBe('[a\\]b](//x.test/%281%29%202)');
});
