import './compare-records';
import '@testing-library/jest-dom/vitest';
import { cleanup } from '@testing-library/react';
import { afterEach, vi } from 'vitest';
import { mendHappyDom } from './mend-happy-dom';

if (typeof document !== 'undefined') mendHappyDom();

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});
