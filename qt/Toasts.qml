// All toasts, in front of all windows.
import style

Layers {
}
