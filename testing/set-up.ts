import './compare-records';
import '@testing-library/jest-dom/vitest';
import { cleanup, configure } from '@testing-library/react';
import { afterAll, afterEach, vi } from 'vitest';
import { elementError } from './element-error';
import { mendHappyDom } from './mend-happy-dom';
import { skipOwnerStacks } from './skip-owner-stacks';

if (typeof document !== 'undefined') mendHappyDom();
skipOwnerStacks();

// A screen's first test also loads its code, which on a busy machine takes more than the usual second.
configure({ asyncUtilTimeout: 20_000, getElementError: elementError });

afterEach(() => {
  cleanup();
  vi.useRealTimers();

  // Test files share one window, so each would otherwise start where the last one had scrolled to.
  if (typeof window !== 'undefined') window.scrollTo(0, 0);
});

// Waits for the imports that a test's screen has started. Vitest would cancel them at the end of the file, and the shared module cache
// would pass the failure on to later files that need the same module. On a busy machine an import may take as long as a test.
afterAll(() => vi.dynamicImportSettled(), 120_000);
