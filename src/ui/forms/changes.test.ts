import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { changesIn, editsOf, useFormValues } from './use-form-values';

const SAVED = { isNew: false };

function openForm() {
  const stored = { title: 'Roads', status: 'draft', note: '' };
  return renderHook(() => useFormValues(stored, { status: 'printed' })).result.current;
}

test('a form over its own values gives a saved record only what was changed there, or proposed in place of what is stored', () => {
  const values = openForm();
  expect(editsOf(values, SAVED)).toEqual({ status: 'printed' });

  values.title = 'Bridges';
  values.note = 'Wet';
  values.note = '';
  expect(editsOf(values, SAVED)).toEqual({ title: 'Bridges', status: 'printed' });
  expect(editsOf(values, undefined)).toEqual({ title: 'Bridges', status: 'printed', note: '' });
});

test('what is put back after a try of the form is still a change, until the form has been saved', () => {
  const values = openForm();
  values.title = 'Bridges';
  editsOf(values, SAVED);

  values.title = 'Roads';
  expect(editsOf(values, SAVED)).toEqual({ title: 'Roads', status: 'printed' });

  changesIn(values)?.settle();
  expect(editsOf(values, SAVED)).toEqual({});
});
