/*
 * Runs failures of several shapes through the two functions and compares the text a user would
 * read. Where no usable message is found, the screen's own text must come out, and nothing may
 * throw.
 */
import { errorText, refusalText } from './error-text';

it.each([
  ['the server’s message', { error: { message: 'No such client' } }, 'No such client'],
  ['what a dialog looks for in it', { error: { message: 'BARCODE_DUPLICATE: Taken' } }, 'Taken'],
  ['an empty message', { error: { message: ' ' } }, 'Not saved'],
  ['no connection', { status: 0, error: new ProgressEvent('error') }, 'Not saved'],
  ['a body that is text', { error: '<html>' }, 'Not saved'],
  ['no body', { error: null }, 'Not saved'],
  ['nothing', undefined, 'Not saved'],
])('shows its text for %s', (_, error, text) => {
  expect(errorText(error, 'Not saved')).toBe(text);
});

it.each([
  ['RECORDED_BEFORE', 'It is recorded'],
  ['OTHER', 'Not saved'],
])('says over a text of the screen what nobody may miss: %s', (code, text) => {
  // `failure` is passed as a function here: as a plain string it would let the server's message
  // through for OTHER too.
  const refusal = { status: 409, error: { code, message: 'It is recorded' } };
  expect(refusalText(refusal, () => 'Not saved')).toBe(text);
});
