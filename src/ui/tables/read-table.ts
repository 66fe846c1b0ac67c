import { DO_NOT_EXPORT } from './do-not-export';

export type CellValue = string | number;
export type DataArray = readonly (readonly CellValue[])[];

/** Without a blank between these elements, "12" over "10" would be exported as "1210". */
const NEW_LINE_OR_BOX = 'br, div, li, p, svg, .block, .inline-flex';

/** Reads a table from the page. The header rows come first. A cell that spans several columns or rows is repeated in each. */
export function readTable(table: HTMLTableElement): DataArray {
  const sections = [...table.children];
  const rowsIn = (tag: string) =>
    sections.filter(({ localName }) => localName === tag).flatMap(({ children }) => [...children]);

  const header = gridOf(rowsIn('thead'));
  const body = gridOf(
    [...rowsIn('tbody'), ...rowsIn('tfoot')].filter((row) => !row.matches(`.hidden, .${DO_NOT_EXPORT}`)),
  );

  const isExported = (position: number) =>
    !header.some((cells) => cells[position]?.classList.contains(DO_NOT_EXPORT));

  return [...header, ...body].map((cells) =>
    Array.from(cells)
      .filter((_, position) => isExported(position))
      .map(valueOf),
  );
}

function gridOf(rows: readonly Element[]): (Element | undefined)[][] {
  const grid = rows.map((): (Element | undefined)[] => []);

  for (const [rowIndex, row] of rows.entries()) {
    let position = 0;

    for (const cell of row.children) {
      while (grid[rowIndex]?.[position]) position += 1;

      const width = spanOf(cell, 'colspan');
      for (const cells of grid.slice(rowIndex, rowIndex + spanOf(cell, 'rowspan'))) {
        for (let offset = 0; offset < width; offset += 1) cells[position + offset] = cell;
      }
    }
  }

  return grid;
}

function spanOf(cell: Element, attribute: string): number {
  return Number(cell.getAttribute(attribute)) || 1;
}

function valueOf(rendered: Element | undefined): CellValue {
  if (!rendered) return '';

  // A sum of cents may be slightly wrong in its last digits, so round it.
  const value = rendered.getAttribute('data-value');
  if (value) return Number(Number(value).toPrecision(12));

  const cell = rendered.cloneNode(true) as Element;
  for (const element of cell.querySelectorAll(`.${DO_NOT_EXPORT}`)) element.remove();
  for (const element of cell.querySelectorAll(NEW_LINE_OR_BOX)) {
    element.before(' ');
    element.after(' ');
  }

  const type = cell.getAttribute('data-type') ?? '';
  const title = titleOf(cell) ?? [...cell.querySelectorAll('[title]')].map(titleOf).findLast(Boolean);
  if (title) return type === 'figure' ? figureOr(title) : title;

  const text = cell.textContent.replaceAll(/\s{2,}|[\r\n]/g, ' ').trim();

  switch (type) {
    case 'figure':
      return figureOr(text);
    case 'link':
      return [...cell.querySelectorAll('a')].map(({ href }) => href).join(', ') || text;
    default:
      return text;
  }
}

const FIGURE = /^-?\$?(0|[1-9]\d*|[1-9]\d{0,2}(,\d{3})+)(\.\d+)?$/;

/** Turns a text into a number if it is nothing but a number. Texts such as "+5%" and "3 of 5" stay texts. */
function figureOr(text: string): CellValue {
  return FIGURE.test(text) ? Number(text.replaceAll(/[,$]/g, '')) : text;
}

function titleOf(element: Element): string | undefined {
  const title = element.getAttribute('title');
  return title?.trim() ? title : undefined;
}
