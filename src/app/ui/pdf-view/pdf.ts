const PDF_START = '%PDF-';

/** Passes a reply on if it is a PDF, whatever type it came with; anything else is a failed request. */
export async function asPdf(reply: Blob): Promise<Blob> {
  const start = await reply.slice(0, PDF_START.length).text();
  if (start !== PDF_START) throw new Error('The reply is no PDF.');
  return new Blob([reply], { type: 'application/pdf' });
}
