/** A short buzz and beep for every code read, as a hand scanner gives. Works as far as the device lets it. */
export class HitSignal {
  private audio?: AudioContext;

  give(): void {
    try {
      navigator.vibrate?.(60);
      this.beep((this.audio ??= new AudioContext()));
    } catch {
      // The code counts without a sound too.
    }
  }

  end(): void {
    this.audio?.close().catch(() => undefined);
  }

  private beep(audio: AudioContext): void {
    if (audio.state === 'suspended') audio.resume().catch(() => undefined);
    const now = audio.currentTime;
    const tone = new OscillatorNode(audio, { type: 'square', frequency: 1180 });
    const volume = new GainNode(audio, { gain: 0.0001 });
    volume.gain.setValueAtTime(0.0001, now);
    volume.gain.exponentialRampToValueAtTime(0.18, now + 0.008);
    volume.gain.exponentialRampToValueAtTime(0.0001, now + 0.1);
    tone.connect(volume).connect(audio.destination);
    tone.start(now);
    tone.stop(now + 0.11);
  }
}
