import { cleanup, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { AttachmentField } from './attachment-field';
import { FileAttachments } from './file-attachments';
import { useUploads } from './uploads';

async function showFilesOfProject() {
  const piece = await startPiece({
    prepare({ db }) {
      db.add('file-attachments', {
        'file-name': 'policy.pdf',
        'object-key': 'a',
        'attached-to': 'Project|1',
      });
      db.add('file-attachments', {
        'file-name': 'other.pdf',
        'object-key': 'b',
        'attached-to': 'Project|2',
      });
      db.get('users', 1).set({ 'x-verbose-logging-end-at': '2099-01-01T00:00:00Z' });
    },
  });

  await piece.store.query('file-attachment', { include: 'attached-to' });
  const { container } = piece.show(<FileAttachments of={await piece.store.find('project', '1')} />);
  await screen.findByRole('link', { name: 'policy.pdf' });

  const pick = (file: File) => piece.user.upload(container.querySelector('input') as HTMLInputElement, file);
  const choose = async (name: string) => {
    await piece.user.click(screen.getByRole('button', { name: /^More actions/ }));
    await piece.user.click(await screen.findByRole('menuitem', { name }));
  };

  return { ...piece, pick, choose };
}

test('a file whose upload failed is tried again, joins the record, and downloads as it was sent', async () => {
  const { demo, user, pick, errorReports } = await showFilesOfProject();
  const bytes = Uint8Array.of(0, 255, 128, 10);
  expect(screen.queryByText('other.pdf')).toBeNull();

  demo.faults.add({ path: '/v1/file-attachments/upload', status: 422, detail: 'Disk full', times: 1 });
  await pick(new File([bytes], 'cab.png'));
  await screen.findByText('Disk full');
  expect(screen.queryByText('Attachment uploaded')).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Try again' }));
  const link = await screen.findByRole<HTMLAnchorElement>('link', { name: 'cab.png' });
  await screen.findByText('Attachment uploaded');

  const [row] = demo.db.where('file-attachments', { 'file-name': 'cab.png' });
  expect(row?.one('attached-to')?.reference).toBe('Project|1');
  expect(new Uint8Array(await (await demo.fetch(link.href)).arrayBuffer())).toEqual(bytes);
  expect(errorReports.reports).toMatchObject([
    { message: '1 could not upload a file', data: { size: 4, errors: [{ detail: 'Disk full' }] } },
    { message: '1 uploaded a file', data: { size: 4 } },
  ]);
});

test('a file that was attached without a response is attached only once', async () => {
  const { demo, pick } = await showFilesOfProject();
  demo.faults.add({ method: 'PATCH', path: '/v1/file-attachments', drop: 'response', times: 1 });

  await pick(new File(['x'], 'cab.png'));
  await screen.findByText('Attachment uploaded');
  expect(demo.db.where('file-attachments', { 'file-name': 'cab.png' })).toHaveLength(1);
});

async function showEditor() {
  const piece = await startPiece();
  const project = await piece.store.find('project', '1');

  function Editor() {
    const uploads = useUploads();
    const [isOpen, setIsOpen] = useState(true);
    const save = () => uploads.attachTo(project).then(() => setIsOpen(false));

    return (
      isOpen && (
        <>
          <AttachmentField uploads={uploads} />
          <ClickTaskButton onClick={save}>Save</ClickTaskButton>
        </>
      )
    );
  }

  const { container } = piece.show(<Editor />);
  const pick = (file: File) => piece.user.upload(container.querySelector('input') as HTMLInputElement, file);

  return { ...piece, container, pick };
}

test.each([
  ['uploaded', 'POST'],
  ['attached', 'PATCH'],
])('a form that closes after its save leaves word of a file that could not be %s', async (step, method) => {
  const { demo, container, pick, user } = await showEditor();

  demo.faults.add({ method, path: '/v1/file-attachments', status: 422, delay: 100 });
  await pick(new File(['x'], 'permit.pdf'));
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(container).toBeEmptyDOMElement());
  expect(screen.getByText(`permit.pdf could not be ${step}.`)).toBeVisible();
});

test('a user who has left the page learns that a file could not be attached', async () => {
  const { app, demo, pick } = await showFilesOfProject();

  demo.faults.add({ method: 'PATCH', path: '/v1/file-attachments', status: 422, delay: 100 });
  await pick(new File(['x'], 'permit.pdf'));
  cleanup();

  await waitFor(() => expect(flashTexts(app)).toContain('permit.pdf could not be attached.'));
});

test('a save starts the uploads that had failed again', async () => {
  const { demo, container, pick, user } = await showEditor();

  demo.faults.add({ path: '/v1/file-attachments/upload', status: 422, detail: 'Disk full', times: 1 });
  await pick(new File(['x'], 'permit.pdf'));
  await screen.findByText('Disk full');
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(container).toBeEmptyDOMElement());
  const [row] = demo.db.where('file-attachments', { 'file-name': 'permit.pdf' });
  expect(row?.one('attached-to')?.reference).toBe('Project|1');
});

test('renaming keeps the extension', async () => {
  const { user, choose } = await showFilesOfProject();

  await choose('Rename');
  await user.clear(screen.getByRole('textbox'));
  await user.type(screen.getByRole('textbox'), 'report{Enter}');

  await screen.findByRole('link', { name: 'report.pdf' });
});

test('a file stays listed while its deletion is under way and when it is refused', async () => {
  const { demo, user, choose } = await showFilesOfProject();
  const remove = async () => {
    await choose('Delete');
    await user.click(
      within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Delete File' }),
    );
  };

  demo.faults.add({ method: 'DELETE', status: 422, detail: 'It is on an invoice', delay: 100, times: 1 });
  await remove();
  expect(screen.getByText('policy.pdf')).toBeTruthy();
  await screen.findByText(/It is on an invoice/);

  await remove();
  await waitFor(() => expect(screen.queryByText('policy.pdf')).toBeNull());
  expect(demo.db.where('file-attachments', { 'file-name': 'policy.pdf' })).toEqual([]);
});
