// Lint rules of our own. To add one, write a row: which code to refuse, and what to write instead.
// How a selector is written: https://eslint.org/docs/latest/extend/selectors

const submit = "Property[key.name='submit']";
const save = 'CallExpression[callee.name=/^(saveValues|saveValidValues|trySave)$/]';
const trySave = 'CallExpression[callee.name=/^try(Save|Delete)$/]';
/** Not of a new record: `saveValues(store.create('craft'), values)`. */
const saveOfAll = `${save}[arguments.0.type!='CallExpression'][arguments.1.name=/^(values|model)$/]`;
const tracked = "AccessorProperty[decorators.0.expression.name='tracked'] > TSTypeAnnotation";

const TRY_IN_FORM =
  'After a refusal, the form would close. `saveValues` and `destroyRecord` throw the error.';

const isTime = (side) => `:matches([${side}.name=/At$/], [${side}.property.name=/At$/])`;
const COLORS =
  'gray|slate|zinc|neutral|stone|red|orange|amber|yellow|lime|green|emerald|teal|cyan|sky|blue|indigo|violet|purple|fuchsia|pink|rose';

/** Code that compiles and passes its tests, but loses data or shows something false. */
const SILENT_MISTAKES = {
  // Forms
  [`${submit} > ArrowFunctionExpression > ${saveOfAll}, ${submit} ExpressionStatement > YieldExpression > ${saveOfAll}`]:
    "It would also send what the user has not changed, over a colleague's new value. Write `saveValues(craft, editsOf(values, craft))`.",
  [`${submit} > ArrowFunctionExpression > UnaryExpression[operator='void']`]:
    'The form would show "saved" before the server has answered. Write `submit: () => save()`.',
  [`${submit} > ArrowFunctionExpression > ${trySave}`]: TRY_IN_FORM,
  [`${submit} ExpressionStatement:last-child > YieldExpression > ${trySave}`]: TRY_IN_FORM,
  [`${submit} :has(${save}) ~ ExpressionStatement > YieldExpression > CallExpression[callee.property.name='reload']`]:
    'If only this failed, the user would read "not saved", and save twice. Write `followUp(site, () => site.reload())`.',
  [`${submit} CallExpression[callee.property.name='ask']`]:
    'After a "No", the form would close. Write `beforeValidate: () => confirm.ask(…)`.',
  "Property[key.name='beforeValidate'] IfStatement[test.argument.type='YieldExpression'] > ReturnStatement[argument=null]":
    'The form would save. It stays open only if `beforeValidate` returns false.',
  "CallExpression[callee.name='useFormValues'] MemberExpression[optional=true][object.property.name='value']":
    'The values are read only once, perhaps before they have loaded. Render the form inside `Loaded`.',

  // Records
  "CallExpression[callee.property.name='save'] > MemberExpression > CallExpression[callee.property.name='create']":
    "After a refusal, the new record would stay in the store. Write `saveValues(store.create('craft'), { name })`.",
  "JSXExpressionContainer CallExpression[callee.property.name='map'] > MemberExpression > CallExpression[callee.property.name='peekAll']":
    'The store has only what some screen has loaded. Write `<LoadedList from={load} items={store.peekAll(…).filter(isListed)}>`.',
  [`BinaryExpression[operator=/^[!=]==$/]${isTime('left')}${isTime('right')}`]:
    'Two `Date` objects are never the same. Use `isSameInstant`.',

  // What users read
  'CallExpression:matches([callee.name=/^format/], [callee.property.name=/^format/]) > Literal[value=/yyyy/]':
    "Patterns here have letters of their own: 'YYYY-MM-DD'. See `format-in-zone.ts`.",
  "JSXElement > JSXExpressionContainer > MemberExpression[object.name=/error$/i][property.name='detail']":
    "It may begin with the server's name for the field. Use `ErrorMessage` or `ServerErrors`.",
  [`Literal[value=/\\b(bg|text|border|fill|stroke)-(${COLORS})-\\d/]`]:
    "Tailwind's own colours are switched off. Use a token, such as `bg-sunken`.",

  "JSXElement > JSXExpressionContainer > ConditionalExpression[test.expression.property.name='length'][test.expression.object.property.name='value']:not([alternate.raw='null'], [alternate.openingElement.name.name='FailedPart'])":
    'After a failure, the page would say "none", too. Use `LoadedList`, or `loadingProps` on a select.',

  // Tasks and state
  [`CallExpression[callee.name='useTask'] > FunctionExpression > BlockStatement > :has(YieldExpression > ${save}):not(:has(ReturnStatement > YieldExpression)) ~ ExpressionStatement > YieldExpression > ${save}`]:
    'If the user leaves the page after the first save, the second never runs. Put both in one `toTheEnd`.',
  ":function[async=true] CallExpression[callee.property.name='perform']":
    'A promise cannot be cancelled. Return the run without `async`, or write a task with `yield*`.',
  'TryStatement > BlockStatement.finalizer YieldExpression':
    'After a cancellation, the block ends here. Clean up without waiting.',
  [`${tracked} > TSArrayType, ${tracked} > TSUnionType > TSArrayType`]:
    'Views see only assignments. Write `readonly Row[]`, so that nobody can `push`.',
  [`${tracked} > TSTypeReference[typeName.name=/^(Map|Set)$/]`]:
    'Views see only assignments. Write `ReadonlyMap` or `ReadonlySet`.',
};

const saved = (record, fields) =>
  `${save}:matches([arguments.0.name=/(${record})s?$/i], [arguments.0.property.name=/(${record})s?$/i]) > ObjectExpression > Property[key.name=/^(${fields})(Id)?$/]`;

/** Saves a value that other records follow, and leaves these as they were. */
const LONE_CHANGES = {
  [saved('plan', 'startOn')]: 'Its trucks and crew would still come on the old day. Use `DayMove`.',
  [saved('plan', 'jobSite|startSite')]:
    'Its trucks would still drive to the old site. Use `changeJobSite` or `changeStartSite`.',
  [saved('material', 'materialSite|materialType')]:
    "The plan's segments and trucks would stay with the old plant. Use `MaterialForm`, or `MaterialChanges` around the save.",
  [saved('shift|planned', 'cancelledAt')]: 'The truckers would keep their offers. Use `cancelShift`.',
  [saved('shift|planned', 'startAt')]:
    'A driver who has checked in would count as present on the new day. Use `rescheduleShift` or `PlanShifts.move`.',
  [saved('linedUp|lineupShift', 'trucker')]:
    "The shift would keep the former trucker's driver, and the wrong company might pay. Use `lineUp`.",
  [saved('ticket', 'status')]:
    'Use `changeTicketStatus`, which also names the time card or invoice that bills the load.',
  [saved('ticket', 'tenderJobScheduleShift')]:
    'A ticket is on the shift of its trip. Use `ShiftAssignmentDialog` of `features/tickets/linking`.',
  [`:function:not(:has(CallExpression[callee.name='mayChangeHolder'])) ${saved('requirement', 'resource')}`]:
    'A colleague may have filled the place, or a lowboy may be on its way. First ask `mayChangeHolder`.',
  "CallExpression[callee.property.name='create'][arguments.0.value='lineup-dispatch']":
    'It would also dispatch shifts that a colleague has just made ready. Use `dispatchAsShown` or `dispatchNewShifts`.',
};

function rule(rows) {
  return {
    create: (context) =>
      Object.fromEntries(
        Object.entries(rows).map(([selector, message]) => [
          selector,
          (node) => context.report({ node, message }),
        ]),
      ),
  };
}

export default {
  meta: { name: 'client' },
  rules: { 'silent-mistakes': rule(SILENT_MISTAKES), 'lone-changes': rule(LONE_CHANGES) },
};
